import { ref, shallowRef, type Ref } from 'vue'
import { showToast } from '@/phone/screen'
import { onOnline } from '@/phone/timing'
import { problemOf, type Problem } from '../../tools/calls/answers'
import { logFault } from '../../tools/failure'
import { useLatest } from '../../tools/pages/latest'
import { inOrder } from './times'

export interface Said {
  id?: string
  sendTime?: string
  isRevoked?: boolean
}

type Page<Message> = readonly Message[] | null | undefined

export interface HistorySource<Message extends Said> {
  /** The page before `oldest`, or the newest one, oldest message first. */
  ask: (oldest?: Message) => Promise<Page<Message>>
  /** A page with fewer messages is the last one. */
  pageSize?: number
  /** Without it, messages are told apart by their `id`. */
  isSame?: (one: Message, other: Message) => boolean
  /** Where the gateway keeps messages under other ids than they arrive with: `kept` is what has arrived as `held`. */
  isCopy?: (held: Message, kept: Message) => boolean
  /** What a message shows because of the one before it. */
  arrange?: (messages: Message[]) => Message[]
  /** Told when the messages on show have moved down. */
  addedOlder?: () => void
}

/**
 * What has been said in a chat, oldest first: its newest page, older ones, and what arrives. Each message stands there
 * once, whichever way it came.
 */
export function createChatHistory<Message extends Said>(
  source: HistorySource<Message>,
  messages: Ref<Message[]> = shallowRef([]),
) {
  const { ask, pageSize = 1, isCopy, arrange = (all) => all, addedOlder } = source
  const { isSame = (one: Message, other: Message) => one.id === other.id } = source
  /** Older messages, or the first ones, are on their way. */
  const isLoading = ref(false)
  /** True once there are no older messages. */
  const isComplete = ref(false)
  const failed = shallowRef<Problem>()
  /** The newest page has come, and the last try to get it again has not failed. */
  const isUpToDate = ref(false)
  const begin = useLatest()
  let isWanted = begin()

  /** The messages of `found` that are not there yet. The others are brought up to date; what was taken back stays so. */
  function renew(found: readonly Message[], isMatch: (held: Message, one: Message) => boolean): Message[] {
    const news = [...found]
    messages.value = messages.value.map((held) => {
      const at = news.findIndex((one) => isMatch(held, one))
      if (at < 0) return held
      const [again] = news.splice(at, 1)
      const id = isMatch === isCopy ? again.id : (held.id ?? again.id)
      return { ...held, ...again, id, isRevoked: held.isRevoked || again.isRevoked }
    })
    return news
  }

  /** Puts a page in its place, and tells whether it begins with something that is there already. */
  function addPage(page: readonly Message[], isNewest: boolean): boolean {
    const unknown = renew(page, isSame)
    // Older pages end before anything that has arrived: the same words there are another message.
    const news = isCopy && isNewest ? renew(unknown, isCopy) : unknown
    const all = inOrder([...news, ...messages.value])
    const isJoined = !page.length || news[0] !== page[0]
    // More may have been said than a page holds. What stands here from before such a gap would hide it.
    messages.value = arrange(isNewest && !isJoined ? all.slice(all.indexOf(page[0])) : all)
    return isJoined
  }

  function addNewest(page: readonly Message[]) {
    const isJoined = addPage(page, true)
    isComplete.value = page.length < pageSize || (isJoined && isComplete.value)
  }

  function addOlder(page: readonly Message[]) {
    const isFirst = !messages.value.length
    addPage(page, false)
    isComplete.value = page.length < pageSize
    if (!isFirst) addedOlder?.()
  }

  /** Asks, and tells whether the answer has come and been put in its place by `add`. */
  async function load(
    asked: Promise<Page<Message>>,
    add: (page: readonly Message[]) => void,
  ): Promise<boolean> {
    const isStillWanted = isWanted
    failed.value = undefined
    try {
      const page = await asked
      if (isStillWanted()) add(page ?? [])
      return isStillWanted()
    } catch (reason) {
      logFault('messages could not be loaded', reason)
      if (isStillWanted()) failed.value = problemOf(reason)
      return false
    }
  }

  /**
   * Gets the newest messages, among those that are there, and tells whether they have come. Whoever has asked for them
   * already hands the question over.
   */
  async function refresh(asked = ask()): Promise<boolean> {
    const isStillWanted = isWanted
    const hasCome = await load(asked, addNewest)
    if (isStillWanted()) isUpToDate.value = hasCome
    return hasCome
  }

  function loadBefore(oldest: Message) {
    return load(ask(oldest), (page) => {
      // What was asked for another beginning would leave a gap.
      if (messages.value[0] && isSame(messages.value[0], oldest)) addOlder(page)
    })
  }

  /** Gets the messages before those that are there; the newest, if these have not come yet. */
  async function loadMore(): Promise<void> {
    if (isLoading.value || (isUpToDate.value && isComplete.value)) return
    const isStillWanted = isWanted
    isLoading.value = true
    const [oldest] = messages.value
    await (isUpToDate.value && oldest ? loadBefore(oldest) : refresh())
    if (isStillWanted()) isLoading.value = false
  }

  /** The same on the way up. Whoever looks for older messages is told when there are none. */
  async function loadOlder(isAskedFor: boolean): Promise<void> {
    if (isComplete.value || !messages.value.length) return
    await loadMore()
    if (isComplete.value && isAskedFor) showToast({ title: '没有更多啦', duration: 1500 })
  }

  /** Adds what has arrived. What was taken back arrives again. */
  function take(arrived: readonly Message[]): void {
    if (!arrived.length) return
    const news = renew(arrived, isSame)
    messages.value = arrange(inOrder([...messages.value, ...news]))
    // The line is back: what arrives is not all there is.
    if (failed.value && !isUpToDate.value) void refresh()
  }

  /** For another question. */
  function reset(): void {
    isWanted = begin()
    messages.value = []
    isUpToDate.value = isComplete.value = isLoading.value = false
    failed.value = undefined
  }

  const state = { messages, isLoading, isComplete, isUpToDate, failed }
  return { ...state, refresh, loadMore, loadOlder, addOlder, take, reset }
}

export type ChatHistory<Message extends Said> = ReturnType<typeof createChatHistory<Message>>

/** The history of a chat for as long as its page, or a part of it, is open. */
export function useChatHistory<Message extends Said>(source: HistorySource<Message>): ChatHistory<Message> {
  const history = createChatHistory(source)
  const { failed, refresh } = history
  // Where a notice stands that asks again by itself, it has done so by now.
  onOnline(() => setTimeout(() => failed.value && !failed.value.isFinal && refresh()))
  return history
}
