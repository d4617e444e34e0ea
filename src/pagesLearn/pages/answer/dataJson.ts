/** What can be done with a question, on whichever page it stands. */
import { shallowRef, watch } from 'vue'
import { getAction, postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { StudentQuestion } from '@/kernel_module/api/paths'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $goto } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { useSubscribeSubjectStore } from '@/kernel_module/store/modules/subscribeSubject'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { toggledFrom } from '@/kernel_module/tools/calls/sendOnce'
import {
  usePageList,
  type PageList,
  type PageListOptions,
  type PageQuery,
} from '@/kernel_module/tools/pages/pageList'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { getShareUrl } from '@/kernel_module/utils/busUtils'
import { pack, type Paged } from '@/kernel_module/utils/util'
import { onShareOf } from '@/phone/pages'

const targetOf = ({ id, comment }: StudentQuestion) => ({ id, comment: pack(comment) })

export const goDetail = (question: StudentQuestion) => $goto('ANSWERDETAILINDEX', targetOf(question))

/** Shared cards and posters take no markup. */
export function plainText(html = ''): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const hidden of body.querySelectorAll('script, style')) hidden.remove()
  return body.textContent?.trim() ?? ''
}

/** The link to the question itself, from wherever it was shared. */
export const shareMessage = (question: StudentQuestion) =>
  getShareUrl(
    REG_TYPE.default,
    question.id,
    plainText(question.comment),
    '',
    $mRoutesConfig.ANSWERDETAILINDEX,
    { ...targetOf(question), recommendId: currentUser().id },
  )

/** For a list of questions: the page itself shares the one whose "分享" was tapped last, and may count it. */
export function useSharedQuestion(count?: (question: StudentQuestion) => void) {
  const chosen = shallowRef<StudentQuestion>()
  onShareOf(chosen, (question) => {
    count?.(question)
    return shareMessage(question)
  })
  return chosen
}

/**
 * Keeps the questions on a page as they are now, wherever they are read, liked or collected. The page calls what this
 * hands back whenever it asks for them: what happens from then on, the answer does not know.
 */
export function followQuestions(shown: () => StudentQuestion[]): () => void {
  const store = useSubscribeSubjectStore()
  let known = 0
  function adopt() {
    for (const change of store.questionChanges.slice(known)) {
      const question = shown().find(({ id }) => id === change.id)
      if (question) Object.assign(question, change)
    }
  }
  // Before the next drawing: an old state would be seen, and tapped.
  watch([() => store.questionChanges.length, shown], adopt, { flush: 'sync' })
  return () => (known = store.questionChanges.length)
}

/** As `usePageList`, for `answering-list`. */
export function useQuestionList(
  fetchPage: (at: PageQuery) => Promise<Paged<StudentQuestion> | null>,
  options?: PageListOptions<StudentQuestion>,
): PageList<StudentQuestion> {
  const list = usePageList((at) => {
    noteAsking()
    return fetchPage(at)
  }, options)
  const noteAsking = followQuestions(() => list.records.value)
  return list
}

/** One for each like or collect button. The gateway only toggles, so a second request would undo the first. */
const buttons = new Map<string, ReturnType<typeof useSending>>()

async function toggle(
  question: StudentQuestion,
  [flag, count]: ['zanFlag', 'zanNum'] | ['collectFlag', 'collectNum'],
  send: (isOn: boolean) => Promise<unknown>,
): Promise<void> {
  const { id, [flag]: wasOn = false, [count]: before = 0 } = question
  const name = `${flag} ${id}`
  const button = buttons.get(name) ?? useSending()
  buttons.set(name, button)
  if (button.isSending.value) return
  const { zanCollectWatchEvent } = useSubscribeSubjectStore()
  const change = { id, [flag]: !wasOn, [count]: Math.max(0, before + (wasOn ? -1 : 1)) }
  zanCollectWatchEvent(change)
  const isOnNow = async () => !!(await getAction(withId(globel.getStudentQuestion, id)))?.[flag]
  let isDone = false
  await button.run(
    () => send(!wasOn),
    () => (isDone = true),
    toggledFrom(wasOn, isOnNow),
  )
  // Also after a success: a list that was loaded meanwhile may not have the change.
  zanCollectWatchEvent(isDone ? change : { id, [flag]: wasOn, [count]: before })
}

/** Likes the question, or takes the like back. */
export const ansZan = (question: StudentQuestion) =>
  toggle(question, ['zanFlag', 'zanNum'], (isOn) =>
    postJson(isOn ? globel.studentQuestionZan : globel.studentQuestionDeleteZan, { quesId: question.id }),
  )

export const ansCollect = (question: StudentQuestion) =>
  toggle(question, ['collectFlag', 'collectNum'], () =>
    postJson(globel.studentQuestionCollect, { quesId: question.id }),
  )
