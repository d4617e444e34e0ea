/** Actions on a question, shared by all pages that show questions. */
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
  type PageRequest,
} from '@/kernel_module/tools/pages/pageList'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { getShareUrl } from '@/kernel_module/utils/busUtils'
import { flag, isYes, type Paged, plainText } from '@/kernel_module/utils/util'
import { onShareOf } from '@/phone/pages'

export const goDetail = ({ id }: StudentQuestion) => $goto('ANSWERDETAILINDEX', { id })

/** Link to the question, wherever it is shared. */
export const shareMessage = ({ id, comment }: StudentQuestion) =>
  getShareUrl(REG_TYPE.default, id, plainText(comment), '', $mRoutesConfig.ANSWERDETAILINDEX, {
    id,
    recommendId: currentUser().id,
  })

/** For a list of questions: the page shares the one whose "分享" was tapped last. `count` can report it. */
export function useSharedQuestion(count?: (question: StudentQuestion) => void) {
  const chosen = shallowRef<StudentQuestion>()
  onShareOf(chosen, (question) => {
    count?.(question)
    return shareMessage(question)
  })
  return chosen
}

/**
 * Keeps a page's questions up to date when the learner reads, likes or collects them on any page. Call the returned
 * function before each request, because its response doesn't contain changes from then on.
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
  // Synchronous, so that the old state is never shown or tapped.
  watch([() => store.questionChanges.length, shown], adopt, { flush: 'sync' })
  return () => (known = store.questionChanges.length)
}

/** Like `usePageList`, but for `answering-list`. */
export function useQuestionList(
  fetchPage: (at: PageRequest) => Promise<Paged<StudentQuestion> | null>,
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
  [field, count]: ['zanFlag', 'zanNum'] | ['collectFlag', 'collectNum'],
  send: (isOn: boolean) => Promise<unknown>,
): Promise<void> {
  const { id, [field]: mark, [count]: before = 0 } = question
  const wasOn = isYes(mark)
  const name = `${field} ${id}`
  const button = buttons.get(name) ?? useSending()
  buttons.set(name, button)
  if (button.isSending.value) return
  const { zanCollectWatchEvent } = useSubscribeSubjectStore()
  const change = { id, [field]: flag(!wasOn), [count]: Math.max(0, Number(before) + (wasOn ? -1 : 1)) }
  zanCollectWatchEvent(change)
  const isOnNow = async () => isYes((await getAction(withId(globel.getStudentQuestion, id)))?.[field])
  let isDone = false
  await button.run(
    () => send(!wasOn),
    () => (isDone = true),
    toggledFrom(wasOn, isOnNow),
  )
  // Needed after a success, too: a list that was loading meanwhile may lack the change.
  zanCollectWatchEvent(isDone ? change : { id, [field]: mark, [count]: before })
}

/** Adds or removes a like. */
export const ansZan = (question: StudentQuestion) =>
  toggle(question, ['zanFlag', 'zanNum'], (isOn) =>
    postJson(isOn ? globel.studentQuestionZan : globel.studentQuestionDeleteZan, { quesId: question.id }),
  )

export const ansCollect = (question: StudentQuestion) =>
  toggle(question, ['collectFlag', 'collectNum'], () =>
    postJson(globel.studentQuestionCollect, { quesId: question.id }),
  )
