import { ref, shallowRef } from 'vue'
import { getNewMessgaeHistory } from '@/kernel_module/utils/learn-chat/learnChatUtil'
import { labelTimes } from '@/kernel_module/utils/learn-chat/times'
import type { ConversationMessage } from '@/kernel_module/utils/learn-chat/types'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { useBus } from '@/phone/bus'
import type { ConversationType } from '@/phone/messaging'

/** Whose messages are shown: "" everybody's. */
export type Senders = '' | 'MY' | 'TEACHER'

const byTime = (one: ConversationMessage, other: ConversationMessage) =>
  (one.sendTime ?? '').localeCompare(other.sendTime ?? '')

/** The messages of one chat, oldest first: its newest page, older ones when they are asked for, and what arrives. */
export function useChatMessages(id: string, type: ConversationType, idsOf: (senders: Senders) => string[]) {
  const begin = useLatest()
  const messages = shallowRef<ConversationMessage[]>([])
  const senders = ref<Senders>('')
  const hasFailed = ref(false)
  let isComplete = false
  let isLoading = false

  /** Messages are told apart by their id: one that was taken back comes again and replaces itself. */
  function merge(found: ConversationMessage[]) {
    const known = new Map(messages.value.map((message) => [message.id, message]))
    for (const message of found) known.set(message.id, message)
    messages.value = labelTimes([...known.values()].sort(byTime))
  }

  /** More may have come than a page holds. What stands here from before such a gap would hide it. */
  function forgetBeforeGap(newest: ConversationMessage[]) {
    const ids = new Set(newest.map(({ id }) => id))
    if (!newest.length || messages.value.some(({ id }) => ids.has(id))) return
    const end = newest.at(-1)?.sendTime ?? ''
    messages.value = messages.value.filter(({ sendTime = '' }) => sendTime >= end)
    isComplete = false
  }

  async function load(lastTime = '', asked = getNewMessgaeHistory(id, type, senders.value, lastTime)) {
    const isLatest = begin()
    isLoading = true
    hasFailed.value = false
    const page = await asked
    if (!isLatest()) return
    isLoading = false
    if (page && !lastTime) forgetBeforeGap(page)
    if (page) merge(page)
    else hasFailed.value = !messages.value.length
    if (page && lastTime) isComplete = !page.length
  }

  /** The newest ones, put among those that are there. Whoever has asked for them already hands them over. */
  const refresh = (asked?: ReturnType<typeof getNewMessgaeHistory>) => load('', asked)

  function restart(wanted: Senders) {
    senders.value = wanted
    messages.value = []
    isComplete = false
    return load()
  }

  function loadOlder() {
    const [oldest] = messages.value
    if (oldest && !isComplete && !isLoading) void load(oldest.sendTime)
  }

  useBus(`TIMNewChatMessage-${type}${id}`, (arrived: ConversationMessage[]) => {
    const wanted = idsOf(senders.value)
    const isShown = ({ id: known }: ConversationMessage) => messages.value.some((one) => one.id === known)
    merge(arrived.filter((one) => !senders.value || wanted.includes(one.senderId ?? '') || isShown(one)))
    // The line is back: what arrives is not all there is.
    if (hasFailed.value) void load()
  })

  return { messages, senders, hasFailed, refresh, restart, loadOlder }
}
