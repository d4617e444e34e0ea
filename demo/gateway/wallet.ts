import { gateway, paged } from '../lib/gateway'
import { earnedBy } from '../school/earnings'
import { peopleOf } from '../school/school'

export default gateway({
  getAccountStatementSum: ({ user, org }) => ({
    canWithdrawMoney: user.anonymous ? '' : earnedBy(user, org).toFixed(2),
  }),
  getAccountAllNumVo: ({ org, query }) =>
    paged(
      peopleOf(org)
        .map((person) => ({ stuName: person.stuName, earned: earnedBy(person, org) }))
        .filter(({ earned }) => earned > 0)
        .sort((a, b) => b.earned - a.earned)
        .map(({ stuName, earned }) => ({ stuName, accountAllNum: earned.toFixed(2) })),
      query,
    ),
})
