import { makeOrgs, type Org, type Owner } from './orgs'
import { type Account, hasPast, makeAccounts, makeUser, makeVisitor, newAccount, type User } from './people'

const schools = new WeakMap<Org, School>()
const orgs = new WeakMap<User, Org>()

/** The organisation that this record of a person belongs to. */
export const orgOf = (user: User) => orgs.get(user)!

/** Holds everything that can change while the demo runs. A reset creates a new one. */
export class School {
  readonly orgs: Org[]
  readonly accounts = makeAccounts()
  private readonly users = new Map<string, User>()

  /** `hasRounds`: live lessons show a quiz, the ranking and the analysis by themselves. */
  constructor(
    readonly hasRounds = false,
    owner?: Owner,
  ) {
    this.orgs = makeOrgs(owner)
    for (const org of this.orgs) schools.set(org, this)
  }

  org(codeOrId: string | undefined): Org {
    return this.orgs.find(({ ocode, oid }) => ocode === codeOrId || oid === codeOrId) ?? this.orgs[0]
  }

  account(telphone: string, org = this.orgs[0].ocode): Account {
    const known = this.accounts.find((account) => account.telphone === telphone)
    if (known) return known
    const account = newAccount(telphone, org)
    this.accounts.push(account)
    return account
  }

  /** Always returns the same record for a person and organisation. */
  user(name: string, org: Org): User {
    const key = `${name} ${org.ocode}`
    const known = this.users.get(key)
    if (known) return known
    const isPhone = /^1\d{10}$/.test(name)
    const user = isPhone ? makeUser(this.account(name, org.ocode), org, this.orgs) : makeVisitor(name, org)
    this.users.set(key, user)
    orgs.set(user, org)
    return user
  }

  /** Changes a person's data in all schools. */
  change(user: User, fields: Partial<Pick<Account, 'nickName' | 'photo' | 'sex'>>): void {
    const records = [...this.users.values()].filter(({ id }) => id === user.id)
    const account = this.accounts.find(({ id }) => id === user.id)
    for (const record of [account, ...records]) if (record) Object.assign(record, fields)
  }
}

/** All people of an organisation. */
export const peopleOf = (org: Org): User[] => {
  const school = schools.get(org)!
  return school.accounts
    .filter(({ orgs }) => orgs.includes(org.ocode))
    .map(({ telphone }) => school.user(telphone, org))
}

/** Learners with a past at the school. Leaves out new accounts. */
export const formerLearnersOf = (org: Org): User[] =>
  peopleOf(org).filter((person) => !person.isTeacher && hasPast(person))

/** Finds a person by the name that the school's records use. */
export function personNamed(org: Org, name: string): User {
  const school = schools.get(org)!
  const account = school.accounts.find(({ stuName }) => stuName === name)
  if (!account) throw new Error(`There is no person named "${name}"`)
  return school.user(account.telphone, org)
}
