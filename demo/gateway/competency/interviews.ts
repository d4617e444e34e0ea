/** A learner's interview for a job, step by step. */
import type { InterviewStep } from '../../../src/kernel_module/api/paths'
import { flag } from '../../../src/kernel_module/utils/util/flag'
import { id } from '../../school/ids'
import { ANY_WORK, BEDSIDE } from './questions'
import type { Trial } from './tests'

interface Step {
  /** the video vendor's id of a video to watch first */
  video?: string
  reply: 'speak' | 'test' | 'none'
  test?: string
  remark?: string
  /** took place at the school already */
  isDone?: true
}

const steps: Step[] = [
  { video: 'room1', reply: 'none', isDone: true },
  { video: 'room2', reply: 'none' },
  { video: 'room3', reply: 'speak', remark: '看完视频，请用一分钟说说：遇到情绪激动的家属，你会怎么开口？' },
  { reply: 'test', test: BEDSIDE, remark: '接下来是几道专业题，按你平时的做法回答就好。' },
  { reply: 'test', test: ANY_WORK, remark: '最后几道题，看看你怎么和同事一起做事。' },
  { reply: 'none', remark: '都完成了。点“完成”查看你的岗位胜任力分析。' },
]
const replies = { speak: '0', test: '1', none: '2' }

const stepId = (trial: Trial, at: number) => id(`step${trial.id}`, at + 1)

/** The app sends nothing for steps without an answer. They are done once a later step is answered. */
const lastAnswered = (trial: Trial) => steps.findLastIndex((_, at) => trial.answered.has(stepId(trial, at)))

export const isOver = (trial: Trial) =>
  steps.every(({ reply }, at) => reply === 'none' || trial.answered.has(stepId(trial, at)))

export const stepsOf = (trial: Trial): InterviewStep[] =>
  steps.map(({ video, reply, test, remark, isDone }, at) => {
    const own = stepId(trial, at)
    const isBehind = reply === 'none' && (isOver(trial) || at < lastAnswered(trial))
    return {
      isFinish: flag(isDone || isBehind || trial.answered.has(own)),
      requireType: video ? '0' : '1',
      requireLinkId: video,
      replyType: replies[reply],
      replyLinkId: test,
      remark,
      stuFlowId: trial.id,
      stuTestFlowDetailId: own,
    }
  })

export const testAt = (trial: Trial, ownId: string) =>
  steps.find((_, at) => stepId(trial, at) === ownId)?.test
