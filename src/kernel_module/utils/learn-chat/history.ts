import { ref, shallowRef, type Ref } from 'vue'
import { showToast } from '@/phone/screen'
import { onOnline } from '@/phone/timing'
import { askSilently } from '../../tools/calls/ajax'
import { problemOf, type Problem } from '../../tools/calls/answers'
import { logFault } from '../../tools/failure'
import { useLatest } from '../../tools/pages/latest'
import { formatTime, instantOf } from '../util/schoolTime'
import { inOrder, sentAt } from './times'

export interface Said {
  id?: string
  sendTime?: string
  /** of a newly arrived message: when the messaging service received it, in seconds */
  time?: number
  isRevoked?: boolean
}

/** How far the clocks of the gateway and the messaging service may differ (ms). */
const CLOCK_ERROR = 10_000
/** The same for pages that load: there, a wrong match is less likely, because the right copy is mostly there, too. */
const MOST_CLOCK_ERROR = 60_000

type Page<Message> = readonly Message[] | null | undefined

export interface HistorySource<Message extends Said> {
  /** Loads the page before `oldest`, or the newest one. The oldest message comes first. */
  ask: (oldest?: Message) => Promise<Page<Message>>
  /** A page with fewer messages is the last one. */
  pageSize?: number
  /** By default, messages are the same if they have the same `id`. */
  isSame?: (one: Message, other: Message) => boolean
  /** Whether `kept` is the stored copy of the newly arrived `held`, if the gateway gives copies new ids. */
  isCopy?: (held: Message, kept: Message) => boolean
  /** Adds what depends on the previous message, such as dates. */
  arrange?: (messages: Message[]) => Message[]
  /** Called after older messages were added above. */
  addedOlder?: () => void
}

/** A chat's messages, oldest first: the newest page, older pages and newly arrived messages, without duplicates. */
export function createChatHistory<Message extends Said>(
  source: HistorySource<Message>,
  messages: Ref<Message[]> = shallowRef([]),
) {
  const { ask, pageSize = 1, isCopy, arrange = (all) => all, addedOlder } = source
  const { isSame = (one: Message, other: Message) => one.id === other.id } = source
  /** older messages, or the first ones, are loading */
  const isLoading = ref(false)
  /** there are no older messages */
  const isComplete = ref(false)
  const failed = shallowRef<Problem>()
  /** the newest page has loaded, and the last reload didn't fail */
  const isUpToDate = ref(false)
  const begin = useLatest()
  let isWanted = begin()

  /** Updates messages that are in the list already, and returns the others. A revoked message stays revoked. */
  function renew(found: readonly Message[], isMatch: (held: Message, one: Message) => boolean): Message[] {
    const news = [...found]
    messages.value = messages.value.map((held) => {
      const at = news.findIndex((one) => isMatch(held, one))
      if (at < 0) return held
      const [again] = news.splice(at, 1)
      // The gateway's id stays. Messages that arrive have the messaging service's id.
      const id = again.time ? (held.id ?? again.id) : again.id
      return { ...held, ...again, id, isRevoked: held.isRevoked || again.isRevoked }
    })
    return news
  }

  /** Whether `kept` is the stored copy of the newly arrived `held`. An older one is another message with the same text. */
  const isStored = (held: Message, kept: Message, clockError = MOST_CLOCK_ERROR) =>
    !!isCopy?.(held, kept) && !(sentAt(kept) <= sentAt(held) - clockError)

  /** After a reconnect, a missed message may load before the messaging service delivers it. */
  const hasLoaded = (held: Message, one: Message) => !!one.time && isStored(one, held, CLOCK_ERROR)

  /** Merges a page into the list. Returns false if there may be a gap between them. */
  function addPage(page: readonly Message[], isNewest: boolean): boolean {
    const unknown = renew(page, isSame)
    // An older page can't contain messages that have just arrived: the same text there is another message.
    const news = isNewest ? renew(unknown, isStored) : unknown
    const all = inOrder([...news, ...messages.value])
    const isJoined = !page.length || news[0] !== page[0]
    // More messages than fit on a page may have arrived. Remove those before the gap, so that scrolling up loads it.
    messages.value = arrange(isNewest && !isJoined ? all.slice(all.indexOf(page[0])) : all)
    return isJoined
  }

  function addNewest(page: readonly Message[]) {
    const isJoined = addPage(page, true)
    isComplete.value = page.length < pageSize || (isJoined && isComplete.value)
  }

  function addOlder(page: readonly Message[]) {
    const { length, 0: oldest } = messages.value
    // The page may go on with messages that the list has, maybe without their ids yet.
    const end = oldest ? page.findLastIndex((one) => isSame(oldest, one) || hasLoaded(one, oldest)) : -1
    addPage(end < 0 ? page : page.slice(0, end), false)
    isComplete.value = page.length < pageSize || messages.value.length === length
    if (length) addedOlder?.()
  }

  /** Resolves with true once the response was merged by `add`. */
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

  /** Merges the newest messages. Resolves with true if that worked. `asked`: a request that is running already. */
  async function refresh(asked = ask()): Promise<boolean> {
    const isStillWanted = isWanted
    const hasCome = await load(asked, addNewest)
    if (isStillWanted()) isUpToDate.value = hasCome
    return hasCome
  }

  function loadBefore(oldest: Message) {
    // The gateway may have stored the message late, after the next ones, or not yet.
    const isStoredAtOnce = instantOf(oldest.sendTime) < sentAt(oldest) + CLOCK_ERROR
    const before = isStoredAtOnce ? oldest : { ...oldest, sendTime: formatTime(sentAt(oldest)) }
    return load(ask(before), (page) => {
      // The list may start with another message by now. This page would leave a gap.
      if (messages.value[0] && isSame(messages.value[0], oldest)) addOlder(page)
    })
  }

  /** Loads older messages, or the newest ones if these haven't loaded yet. */
  async function loadMore(): Promise<void> {
    if (isLoading.value || (isUpToDate.value && isComplete.value)) return
    const isStillWanted = isWanted
    isLoading.value = true
    const [oldest] = messages.value
    await (isUpToDate.value && oldest ? loadBefore(oldest) : refresh())
    if (isStillWanted()) isLoading.value = false
  }

  /** The same while scrolling up. With `isAskedFor`, a toast tells when there are no more. */
  async function loadOlder(isAskedFor: boolean): Promise<void> {
    if (isComplete.value || !messages.value.length) return
    await loadMore()
    if (isComplete.value && isAskedFor) showToast({ title: '没有更多啦', duration: 1500 })
  }

  /** Adds newly arrived messages. A revoked message arrives again. */
  function take(arrived: readonly Message[]): void {
    if (!arrived.length) return
    const news = renew(renew(arrived, isSame), hasLoaded)
    messages.value = arrange(inOrder([...messages.value, ...news]))
    // Messages arrive, so the phone is online again: load those that were missed.
    if (failed.value && !isUpToDate.value) void askSilently(refresh)
  }

  /**
   * Loads the messages around `time` (in seconds) again, because one of them was revoked. Adds and removes none. Without a
   * time, it loads the newest.
   */
  function renewAt(time?: number, before = time && time * 1000 + CLOCK_ERROR): Promise<boolean> {
    // The chat's first messages may have failed to load.
    if (!isUpToDate.value) return askSilently(refresh)
    const next = before ? ({ sendTime: formatTime(before) } as Message) : undefined
    function update(page: readonly Message[]) {
      renew(page, isSame)
      const first = instantOf(page[0]?.sendTime)
      // A class may have written more than a page in these seconds.
      if (time && before && first < before && first > time * 1000 - CLOCK_ERROR) void renewAt(time, first)
    }
    return askSilently(() => load(ask(next), update))
  }

  /** Clears the list for another conversation or filter. */
  function reset(): void {
    isWanted = begin()
    messages.value = []
    isUpToDate.value = isComplete.value = isLoading.value = false
    failed.value = undefined
  }

  const state = { messages, isLoading, isComplete, isUpToDate, failed }
  return { ...state, refresh, loadMore, loadOlder, addOlder, take, renewAt, reset }
}

export type ChatHistory<Message extends Said> = ReturnType<typeof createChatHistory<Message>>

/** A chat's history that stops loading when its component unmounts. */
export function useChatHistory<Message extends Said>(source: HistorySource<Message>): ChatHistory<Message> {
  const history = createChatHistory(source)
  const { failed, refresh } = history
  // Wait a tick: an error notice on the page may have started its own retry by then.
  onOnline(() => setTimeout(() => failed.value && !failed.value.isFinal && refresh()))
  return history
}
