import { computed, reactive, watch } from 'vue'
import { getAction, getOss, postJson } from '@/kernel_module/api/api'
import { getVideo } from '@/kernel_module/api/getVideo'
import { globel } from '@/kernel_module/api/globel'
import type { TestQuestion, TestSource } from '@/kernel_module/api/paths'
import { withId } from '@/kernel_module/api/path'
import { isAnswered, typeNameOf, type ExamQuestion } from '@/kernel_module/exam/records'
import { useDraft } from '@/kernel_module/tools/pages/draft'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { useBusy, useSending } from '@/kernel_module/tools/calls/sending'
import { leadOnFrom, onUnload, usePageRecord } from '@/phone/pages'
import { showModal } from '@/phone/screen'
import { isStepOver, isTestOver } from './handedIn'
import { LIMIT, useTestClock } from './useTestClock'

/** Which test it is, and what its answers belong to. */
export interface TestProps {
  testId: string
  /** the job that it is for; a test out of a list names it itself */
  stationId?: string
  stuTestId?: string
  /** of the interview's step that the test answers */
  stuTestFlowDetailId?: string
  /** not empty: out of a list of tests, which itself says what the answers belong to */
  isList?: string
}

/** A question as it is answered and handed in. */
export interface ShownQuestion extends TestQuestion {
  qeustionTypeName?: string
  subList: { optionContent: string; selected?: boolean; subjectOption?: string }[]
  /** nothing while it is asked for, '' where there is none */
  videoUrl?: string
}

const LETTERS = 'ABCDEFG'

export const takesSeveral = ({ qeustionType }: TestQuestion) => String(qeustionType) === '2'

function asShown(question: TestQuestion): ShownQuestion {
  const options = (question.subList ?? []).map((option, at) => ({ ...option, subjectOption: LETTERS[at] }))
  return { ...question, qeustionTypeName: typeNameOf({ type: question.qeustionType }), subList: options }
}

const chosenOf = ({ subList }: ShownQuestion) =>
  subList.filter(({ selected }) => selected).map(({ optionContent }) => optionContent)

const asAnswered = (question: ShownQuestion, at: number): ExamQuestion => ({
  id: `${at}`,
  type: question.qeustionType,
  userAnswer: chosenOf(question).join(),
})

export async function findVideo(question: ShownQuestion): Promise<void> {
  const vid = question.videoList?.[0]?.videoId
  if (!vid) return
  question.videoUrl = undefined
  const { src } = await getVideo({ vid }).catch(() => ({ src: [] }))
  question.videoUrl = src[0] ?? ''
}

/** The questions of a test, its clock, and the way of its answers. Nothing is handed in without questions. */
export function useTest(
  { testId, stationId, stuTestId, stuTestFlowDetailId, isList }: TestProps,
  done: (stationId?: string) => void,
) {
  const page = usePageRecord()
  let listed: TestSource = {}
  let isHandedIn = false
  /** From its end on, nobody is asked whether they mean to hand in. */
  const closing = new AbortController()
  const clock = useTestClock(() => {
    closing.abort()
    void commit()
  })
  async function isProcessed() {
    const known = stationId ?? listed.stationId
    const job = known ?? (await getAction(withId(globel.getListedTest, testId)))?.stationId ?? ''
    return stuTestFlowDetailId ? isStepOver(job, stuTestFlowDetailId) : isTestOver(job)
  }
  /** A phone may close the app in the middle of a test, whose clock goes on. Who leaves it by themselves gives it up. */
  const begun = reactive({ at: 0, chosen: [] as string[][] })
  const { mark, remove: forget } = useDraft(begun, { lasting: ['at', 'chosen'] })
  onUnload(() => isSending.value || forget())

  function resume(shown: ShownQuestion[]) {
    // It may have been finished without a line: after its end there is the whole time again, and what was chosen.
    if (Date.now() - begun.at > LIMIT * 1000) begun.at = Date.now()
    else clock.start(begun.at)
    shown.forEach(({ subList }, at) => {
      const chosen = begun.chosen[at] ?? []
      // What was left open has no marks.
      if (!chosen.length) return
      for (const option of subList) option.selected = chosen.includes(option.optionContent)
    })
  }

  const goOn = () => {
    forget()
    isHandedIn = true
    closing.abort()
    clock.stop()
    leadOnFrom(page, () => done(listed.stationId ?? stationId))
  }
  const { isSending, run } = useSending({ isProcessed }, { mark, onEarlierAttempt: goOn })

  const questions = usePageContent(async () => {
    clock.stop()
    const source = await getAction(withId(isList ? globel.getListedTest : globel.getObsTest, testId))
    clock.start()
    if (isList) listed = { stuTestId: source?.stuTestId, stationId: source?.stationId }
    const list = (source?.sourceUrl && (await getOss<TestQuestion[] | null>(source.sourceUrl))) || []
    const shown = reactive(list.filter(Boolean).map(asShown))
    for (const question of shown) void findVideo(question)
    if (shown.length) resume(shown)
    return shown
  })
  watch(
    () => questions.data.value?.map(chosenOf),
    (chosen) => (begun.chosen = chosen ?? []),
  )

  /** The questions as the answer card reads them. */
  const answered = computed(() => (questions.data.value ?? []).map(asAnswered))
  const open = computed(() => answered.value.filter((question) => !isAnswered(question)).length)

  function commit() {
    const list = questions.data.value
    if (!list?.length || isHandedIn) return
    const owner = isList ? listed : { stuTestId: stuTestId || undefined }
    const answerTime = clock.shown.value
    return run(
      () => postJson(globel.commitStuTest, { answerTime, list, stuTestFlowDetailId, ...owner }),
      goOn,
    )
  }

  /** A test is taken once: one stray tap must not end it. */
  async function isMeant(): Promise<boolean> {
    if (!open.value || closing.signal.aborted) return true
    const content = `还有${open.value}题没有作答，确定要提交吗？`
    return (await showModal({ title: '提示', content }, closing.signal)).confirm
  }

  const { run: alone } = useBusy()
  /** Without questions, the button asks for them again. Whoever comes back to a test that is handed in goes on from there. */
  const submit = () =>
    alone(async () => {
      if (!questions.data.value?.length) return questions.restart()
      if (isHandedIn) return done(listed.stationId)
      if (await isMeant()) await commit()
    })

  return { questions, answered, isComplete: computed(() => !open.value), clock, submit, isSending }
}
