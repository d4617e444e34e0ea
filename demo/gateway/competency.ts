/** Tests and interviews for jobs. */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import type { User } from '../school/people'
import { hasOpenTest, passOn } from './careers/applications'
import { jobOf, jobsOf } from './careers/jobs'
import { isOver, stepsOf, testAt } from './competency/interviews'
import { documentOf } from './competency/questions'
import { type AnsweredQuestion, findTrial, mark, reportOf, testOf, trialOf } from './competency/tests'

const jobNamed = ({ org, fail }: Call, stationId: string) => jobOf(org, stationId) ?? fail(0, '职位已下架')
/**
 * Points to the route '/cdn/data/competency/:name' below, which takes the .o off again and looks
 * up the document by the test's id.
 */
const sourceOf = ({ headers }: Call, testId: string) =>
  `http://${headers.host}/cdn/data/competency/${testId}.o`

const basicsOf = kept((_user: User) => ({ isKnown: false }))

export default gateway({
  // state is set when the user has no open test for the job. The trial's id goes out as id, and
  // commitStuTest accepts it as stuTestId.
  getStudentTest: (call) => {
    const job = jobNamed(call, call.params.id)
    return {
      id: trialOf(call.user, job).id,
      testId: testOf(job),
      state: flag(!hasOpenTest(call.user, job)),
      greetingScript: `${call.user.nickName || '同学'}你好，我是你的就业顾问。先做一份小测评，我好把你推荐给${job.companyName}。`,
      testExplain: '测评用时约15分钟，请找一个安静的地方。',
      replay: '老师好，我做完测评了，麻烦帮我看看。',
      reportScript: '收到！你的测评结果出来了，我会附在推荐信里。',
    }
  },
  isBaseInfo: ({ user }) => flag(basicsOf(user).isKnown),
  baseInfoSave: ({ user }) => {
    basicsOf(user).isKnown = true
    return null
  },

  'getObsTest/:id': (call) => ({ sourceUrl: sourceOf(call, call.params.id) }),
  'getListedTest/:id': (call) => {
    // Finds a job from the test's id alone. If several jobs share a test, the first in the list is
    // taken, and the returned trial belongs to that job.
    const job = jobsOf(call.org).find((one) => one.hasTest && testOf(one) === call.params.id)
    if (!job) return call.fail(0, '测评不存在')
    const { stationId } = job
    return { sourceUrl: sourceOf(call, call.params.id), stationId, stuTestId: trialOf(call.user, job).id }
  },
  '/cdn/data/competency/:name': ({ params, fail }) =>
    raw(documentOf(params.name.replace('.o', '')) ?? fail(0, '测评不存在')),
  // Takes answers of two kinds. With stuTestFlowDetailId they belong to a step of an interview,
  // which is marked and noted as answered. Otherwise they belong to the job's own test, and only
  // then is passOn called, after marking.
  commitStuTest: (call) => {
    const { user, fail, json } = call
    const { list, stuTestId, stuTestFlowDetailId, stationId } = json<{
      list: AnsweredQuestion[]
      stuTestId?: string
      stuTestFlowDetailId?: string
      stationId?: string
    }>()
    // Has no return, so it relies on fail to end the request; otherwise an empty list would be
    // marked.
    if (!list.length) fail(0, '请先作答')
    if (stuTestFlowDetailId) {
      // testAt gives undefined for unknown ids and for steps without a test, so a trial is found
      // only if it has a test at this step. That is what allows the ! in the next line.
      const trial = findTrial(user, (one) => testAt(one, stuTestFlowDetailId)) ?? fail(0, '面试流程不存在')
      mark(trial, testAt(trial, stuTestFlowDetailId)!, list)
      trial.answered.add(stuTestFlowDetailId)
      return null
    }
    // stationId wins when both ids are sent. Without it, stuTestId must belong to one of the
    // user's trials.
    const trial = stationId
      ? trialOf(user, jobNamed(call, stationId))
      : (findTrial(user, ({ id }) => id === stuTestId) ?? fail(0, '测评不存在'))
    mark(trial, testOf(trial.job), list)
    passOn(user, trial.job)
    return null
  },
  'getStationMatchReport/:id': (call) => reportOf(trialOf(call.user, jobNamed(call, call.params.id))),

  'getFlows/:id': (call) => stepsOf(trialOf(call.user, jobNamed(call, call.params.id))),
  'checkIsFinish/:id': (call) => (isOver(trialOf(call.user, jobNamed(call, call.params.id))) ? '2' : '0'),
  // Notes the step as answered without marking anything. stepsOf and isOver read the same set, so
  // the step counts as finished from the next request on.
  studentTestFlow: ({ user, json, fail }) => {
    const { id, studentTestFlowDetailVo } = json<{ id: string; studentTestFlowDetailVo: { id: string } }>()
    const trial = findTrial(user, (one) => one.id === id) ?? fail(0, '面试流程不存在')
    trial.answered.add(studentTestFlowDetailVo.id)
    return null
  },
})
