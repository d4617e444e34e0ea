/** The backend's table of accounts: classes, and the accounts in each. */
import { getOss } from '@/kernel_module/api/api'
import { loadBaseInfo } from '@/kernel_module/api/user'
import { config } from '@/kernel_module/common/config'
import type { EntryLine } from '@/kernel_module/exam/records'
import { onSessionEnd } from '@/kernel_module/store/sessionEnd'

export interface AccountSubject {
  code: string
  name: string
  parentCode?: string
  childList: AccountSubject[]
}

/** Only classes contain accounts, and only accounts that follow them in the list. */
export function inClasses(accounts: Omit<AccountSubject, 'childList'>[]): AccountSubject[] {
  const classes: AccountSubject[] = []
  for (const account of accounts) {
    const subject = { ...account, childList: [] }
    const parent = classes.find(({ code }) => code === account.parentCode)
    ;(parent?.childList ?? classes).push(subject)
  }
  return classes
}

async function load(): Promise<AccountSubject[]> {
  const url = (await loadBaseInfo())?.list.findLast(({ type }) => type === 'subjectInfo')?.url
  if (!url) return []
  return inClasses(await getOss(/^https?:/.test(url) ? url : config.ossRESSrc + url))
}

let table: Promise<AccountSubject[]> | undefined
onSessionEnd(() => (table = undefined))

/** One request for all questions. A failure or an empty table isn't remembered: the next call asks again. */
export function loadAccounts(): Promise<AccountSubject[]> {
  const asked = (table ??= load())
  const forget = () => {
    if (table === asked) table = undefined
  }
  asked.then((classes) => classes.length || forget(), forget)
  return asked
}

/** The account of a new line, until the learner chooses another one. */
export const FIRST_ACCOUNT = { type: '10', subType: '1001' }

/** The names of the two sides, by a line's `jd`. */
export const SIDES = ['借', '贷']
export const sideOf = ({ jd }: EntryLine) => SIDES[Number(jd)]

/** Finds a line's account by its codes, and returns the names. Empty if the table doesn't have the account. */
export function namesOf({ type, subType }: EntryLine, classes: AccountSubject[]): Partial<EntryLine> {
  for (const [index, group] of classes.entries()) {
    const subIndex = group.childList.findIndex((one) => one.code === subType && one.parentCode === type)
    if (subIndex >= 0) return { index, subIndex, ...linkTo(group, group.childList[subIndex]) }
  }
  return {}
}

/** The codes and names that identify an account in a line. */
export const linkTo = (group: AccountSubject, account?: AccountSubject) => ({
  type: group.code,
  parentCode: group.code,
  parentName: group.name,
  subType: account?.code ?? '',
  subCode: account?.code,
  subName: account?.name,
})
