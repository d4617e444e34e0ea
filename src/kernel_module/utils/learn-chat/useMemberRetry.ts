import { useIntervalFn } from '@vueuse/core'
import { TYPES } from '@/phone/messaging'
import { useConversationStore } from '../../store/timModules/conversation'

/** Milliseconds before the next attempt. */
const PAUSE = 5000

/** Only the members tell whose messages may be formatted, so an open group asks until it has them. */
export function useMemberRetry(id: string): void {
  const store = useConversationStore()
  useIntervalFn(() => {
    const { currentConversation: open, currentMemberList: members } = store
    if (open.id !== id || open.type !== TYPES.CONV_GROUP || members.length) return
    void store.getGroupMemberList(id).catch(() => {})
  }, PAUSE)
}
