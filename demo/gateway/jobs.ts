/** Jobs, applications and job postings. */
import type { Expectation, JobApplication } from '../../src/kernel_module/api/paths'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway } from '../lib/gateway'
import { dicts } from '../school/dicts'
import { id } from '../school/ids'
import { teachersOf } from '../school/teachers'
import { shown } from '../school/time'
import {
  type Application,
  applicationFor,
  applicationsOf,
  apply,
  expectationOf,
  hasOpenTest,
  hasReached,
  postGroups,
  progressOf,
} from './careers/applications'
import { jobModels, jobOf, postJob, relativesOf, textsOf } from './careers/jobs'

/**
 * Callers read the job's fields straight away, so they count on fail not returning.
 */
const found = ({ org, fail }: Call, stationId: string | undefined) =>
  jobOf(org, stationId) ?? fail(0, '职位已下架')

/**
 * Gives undefined when no teacher of the school has the id stored on the user. cardOf then leaves
 * the teacher's name and photo undefined.
 */
const consultantOf = ({ user, org }: Call) =>
  teachersOf(org).find(({ id }) => id === user.studentHandleUserId)

/**
 * Shared by the list and the detail view, so both show an application alike. The job holds its
 * salary as a key into dicts.salary, and the card carries the entry found there.
 */
function cardOf(call: Call, application: Application): JobApplication {
  const { jobName, companyName, salary } = application.job
  const consultant = consultantOf(call)
  return {
    stuStationId: application.id,
    jobName,
    companyName,
    salary: dicts.salary[salary],
    creatTime: shown(application.since),
    teacherName: consultant?.name,
    teacherPhoto: consultant?.photo,
    stationProgress: progressOf(application),
  }
}

/**
 * Picks four fields instead of passing the body on. The result is assigned over the stored
 * expectation, so an id or other extra field in the body must not get through.
 */
function expected(call: Call): Expectation {
  const { stationTag, city, experYear, education } = call.json<Expectation>()
  return { stationTag, city, experYear, education }
}

export default gateway({
  getJobDetail: (call) => {
    const job = found(call, call.params.id)
    // The salary goes out as the stored key here, unlike in cardOf. textsOf is spread after the
    // plain fields, so its value wins where a key occurs twice.
    const { stationId, jobName, companyName, salary, city, education, condition } = job
    return {
      id: stationId,
      jobName,
      companyName,
      salary,
      city,
      education,
      confContent: condition,
      ...textsOf(job),
      applyState: flag(!!applicationFor(call.user, job)),
      existTest: flag(hasOpenTest(call.user, job)),
    }
  },
  getMoreInnerStation: (call) => relativesOf(call.org, found(call, call.query.stationId)),
  // The user check comes first, so for someone who isn't a teacher a missing job gives a negative
  // flag instead of a failure.
  isTeacher: (call) =>
    flag(call.user.teacher && found(call, call.query.stationId).teacher.id === call.user.id),
  becomeMyStation: ({ user }) => ({ userId: user.id }),
  /** This request also applies for the job. */
  'isExistTest/:id': (call) => {
    const job = found(call, call.params.id)
    // Applying comes before the test check, so the answer already reflects the new application.
    apply(call.user, job)
    return flag(hasOpenTest(call.user, job))
  },
  // Without a consultant the result is undefined, not a failure. The name is sent under two keys.
  getConsultant: (call) => {
    const { org } = call
    const teacher = consultantOf(call)
    return (
      teacher && {
        teacherId: teacher.id,
        teacherName: teacher.name,
        name: teacher.name,
        photo: teacher.photo,
        position: teacher.position,
        wechatNumber: teacher.wechat,
        mobile: teacher.mobile,
        orgId: org.oid,
        orgName: org.oname,
      }
    )
  },

  studentStation: (call) => applicationsOf(call.user).map((application) => cardOf(call, application)),
  getApplicationSteps: (call) => {
    const { user, params, fail } = call
    // Searches the user's own applications only, so the id of someone else's application fails
    // like an unknown one.
    const application = applicationsOf(user).find((one) => one.id === params.id) ?? fail(0, '没有这份申请')
    // The steps follow the key order of dicts.stationProgress, which for whole-number keys is
    // ascending. The codes are strings there, hence the conversion before hasReached compares
    // progress.
    return {
      stuApplyStationVo: cardOf(call, application),
      stationProgressVo: Object.keys(dicts.stationProgress).map((code) => ({
        state: flag(hasReached(application, Number(code))),
      })),
    }
  },
  applyCount: ({ user }) => ({ applicationCount: applicationsOf(user).length }),

  // The flag is set once the expectation has an id, which saveExpectation gives it.
  isNewExpectation: ({ user }) => flag(!!expectationOf(user).id),
  getExpectation: ({ user }) => expectationOf(user),
  getStationTags: () => postGroups,
  saveExpectation: (call) => {
    // Changes the stored object in place. The id is built from the user's id and a fixed 1, so
    // saving again overwrites the same expectation instead of adding a second.
    Object.assign(expectationOf(call.user), expected(call), { id: id(`expectation${call.user.id}`, 1) })
    return null
  },
  updateExpectation: (call) => {
    const known = expectationOf(call.user)
    // The result of fail is ignored, so it must end the request here. Otherwise the assignment
    // below would still change the expectation.
    if (known.id !== call.params.id) call.fail(0, '求职期望不存在')
    Object.assign(known, expected(call))
    return null
  },

  getListStationModels: () => jobModels,
  // Both the teacher and the job type are checked before postJob runs, so a refused request posts
  // nothing. The job's name comes from the chosen model, not from the body.
  issueSave: (call) => {
    const { modelId, companyName, city, salary, education, experYear, jobDetail } = call.body
    const teacher =
      teachersOf(call.org).find((one) => one.id === call.user.id) ?? call.fail(0, '只有老师可以发布职位')
    const model = jobModels.find((one) => one.id === modelId) ?? call.fail(0, '请选择职位类型')
    const opening = { name: model.modelName, company: companyName, city, salary, education }
    postJob(call.org, teacher, { ...opening, experience: experYear, field: 'posted', description: jobDetail })
    return null
  },
})
