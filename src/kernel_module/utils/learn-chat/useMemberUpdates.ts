import { useIntervalFn } from '@vueuse/core'
import { useBus } from '@/phone/bus'
import { TYPES } from '@/phone/messaging'
import { useConversationStore } from '../../store/timModules/conversation'
import { bareId } from './decode'

/** At most one request in this time (ms), however many new people write. */
const PAUSE = 5000

/**
 * Only the members tell names, and whose messages may be formatted. An open group asks for them until it has them, and
 * again when somebody writes who isn't among them: they may have just joined.
 */
export function useMemberUpdates(id: string): void {
  const store = useConversationStore()
  /** Those who weren't in the list, maybe because they have left: each of them causes only one request. */
  const strangers = new Set<string>()
  let isOutdated = false
  /** The page itself asks when it opens. */
  let mayAsk = false

  function ask() {
    const { currentConversation: open, currentMemberList: members } = store
    if (!mayAsk || open.id !== id || open.type !== TYPES.CONV_GROUP) return
    if (members.length && !isOutdated) return
    mayAsk = isOutdated = false
    store.getGroupMemberList(id).catch(() => (isOutdated = true))
  }

  useIntervalFn(() => {
    mayAsk = true
    ask()
  }, PAUSE)

  useBus(`TIMNewChatMessage-GROUP${bareId(id)}`, ([{ senderId = '' }]) => {
    const { currentMemberList: members } = store
    const isKnown = strangers.has(senderId) || members.some(({ userId }) => userId === senderId)
    if (!members.length || isKnown) return
    strangers.add(senderId)
    isOutdated = true
    ask()
  })
}
