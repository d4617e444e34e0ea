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

/** The test, and what its answers belong to. */
export interface TestProps {
  testId: string
  /** the test's job; for a test from a list, the backend returns it */
  stationId?: string
  stuTestId?: string
  /** the interview's step that the test answers */
  stuTestFlowDetailId?: string
  /** not empty: opened from the list of tests, so the test's record has the ids that the answers need */
  isList?: string
}

/** A question as it is handed in: `selected` marks the learner's choice. */
export interface ShownQuestion extends TestQuestion {
  qeustionTypeName?: string
  subList: { optionContent: string; selected?: boolean; subjectOption?: string }[]
  /** undefined while it is loading, '' if there is none */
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

/** Loads a test's questions, runs its countdown and hands in the answers. Without questions, it hands in nothing. */
export function useTest(
  { testId, stationId, stuTestId, stuTestFlowDetailId, isList }: TestProps,
  done: (stationId?: string) => void,
) {
  const page = usePageRecord()
  let listed: TestSource = {}
  let isHandedIn = false
  /** Aborted when the time is up: closes the confirmation dialog and prevents further ones. */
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
  /** Kept in case the phone closes the app during a test. A learner who leaves the page gives the test up. */
  const begun = reactive({ at: 0, chosen: [] as string[][] })
  // Not by the page's query, which differs between the first visit and the next.
  const place = ['test', testId, stationId, stuTestFlowDetailId].join(' ')
  const { mark, remove: forget } = useDraft(begun, { place, lasting: ['at', 'chosen'] })
  onUnload(() => isSending.value || forget())

  function resume(shown: ShownQuestion[]) {
    // If the time ran out while the app was closed, restart it and keep the answers: the learner may have been offline.
    if (Date.now() - begun.at > LIMIT * 1000) begun.at = Date.now()
    else clock.start(begun.at)
    shown.forEach(({ subList }, at) => {
      const chosen = begun.chosen[at] ?? []
      // Unanswered questions were saved without choices.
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

  /** The questions in the answer card's format. */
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

  /** A test can be taken only once, so ask before handing in an incomplete one. */
  async function isMeant(): Promise<boolean> {
    if (!open.value || closing.signal.aborted) return true
    const content = `还有${open.value}题没有作答，确定要提交吗？`
    return (await showModal({ title: '提示', content }, closing.signal)).confirm
  }

  const { run: alone } = useBusy()
  /** Without questions, the button reloads them. After the test has been handed in, it leads on. */
  const submit = () =>
    alone(async () => {
      if (!questions.data.value?.length) return questions.restart()
      if (isHandedIn) return done(listed.stationId)
      if (await isMeant()) await commit()
    })

  return { questions, answered, isComplete: computed(() => !open.value), clock, submit, isSending }
}
