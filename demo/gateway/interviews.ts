/** Interview questions. Learners answer them on the school's website, see ./schoolSite. */
import { gateway, paged } from '../lib/gateway'
import { planOf, plansOf } from '../school/classes'
import { interviewsOf, stateFor } from './interviews/records'

export default gateway({
  // The filter drops classes without questions, so reading the first interview's count below can't
  // hit an empty list.
  getInterviewClasses: ({ org, user }) =>
    plansOf(user, org)
      .filter((plan) => interviewsOf(plan).length)
      .map((plan) => ({
        planClassId: plan.id,
        planClassName: plan.name,
        interviewCountNum: interviewsOf(plan).length,
        stuAttendNum: interviewsOf(plan)[0].attended,
      })),
  // An unknown class gives an empty page. The learner's own answer adds 1 to the count: 86 becomes
  // 87. State "0" counts too, because a non-empty string is truthy.
  getAllInterviewPage: ({ org, user, query }) => {
    const plan = planOf(org, query.planclassId)
    const interviews = (plan ? interviewsOf(plan) : []).map((interview) => ({
      id: interview.id,
      title: interview.title,
      isAttend: stateFor(interview, user),
      stuAttendNum: interview.attended + (stateFor(interview, user) ? 1 : 0),
    }))
    // Filtering comes before paging, so pages hold matching questions only.
    return paged(
      interviews.filter(({ isAttend }) => !query.type || isAttend === query.type),
      query,
    )
  },
})
