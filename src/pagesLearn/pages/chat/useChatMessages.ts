import { ref, watch } from 'vue'
import { useConversationStore } from '@/kernel_module/store/timModules/conversation'
import { decodeMessages } from '@/kernel_module/utils/learn-chat/decode'
import { messageProofs } from '@/kernel_module/utils/learn-chat/messageProofs'
import { useChatHistory } from '@/kernel_module/utils/learn-chat/history'
import { getNewMessgaeHistory } from '@/kernel_module/utils/learn-chat/learnChatUtil'
import { sameMessage } from '@/kernel_module/utils/learn-chat/sameMessage'
import { labelTimes } from '@/kernel_module/utils/learn-chat/times'
import type { ConversationMessage } from '@/kernel_module/utils/learn-chat/types'
import { useMemberUpdates } from '@/kernel_module/utils/learn-chat/useMemberUpdates'
import { useBus } from '@/phone/bus'
import type { ConversationType } from '@/phone/messaging'

/** Filters messages by sender; "" shows all. */
export type Senders = '' | 'MY' | 'TEACHER'

/** The messages of one chat, with an optional filter by sender. */
export function useChatMessages(id: string, type: ConversationType, idsOf: (senders: Senders) => string[]) {
  const senders = ref<Senders>('')
  const history = useChatHistory<ConversationMessage>({
    ask: (oldest) => getNewMessgaeHistory(id, type, senders.value, oldest?.sendTime),
    ...sameMessage,
    arrange: labelTimes,
  })

  useMemberUpdates(id)
  const store = useConversationStore()
  /** Messages that loaded before the group's members still lack names, photos and formatting. */
  watch(
    () => store.currentMemberList,
    (members) => {
      const { currentConversation: conversation } = store
      if (conversation.id !== id || !members.length) return
      history.messages.value = decodeMessages(history.messages.value, { conversation, members })
    },
  )

  function restart(wanted: Senders) {
    senders.value = wanted
    history.reset()
    return history.refresh()
  }

  useBus(`TIMNewChatMessage-${type}${id}`, (arrived) => {
    const wanted = idsOf(senders.value)
    const isShown = (message: ConversationMessage) =>
      history.messages.value.some((one) => sameMessage.isSame(one, message))
    history.take(
      arrived.filter((one) => !senders.value || wanted.includes(one.senderId ?? '') || isShown(one)),
    )
  })

  /** These contain all recent messages of the learner; undefined if they may not. */
  const shown = () =>
    history.isUpToDate.value && senders.value !== 'TEACHER' ? history.messages.value : undefined
  const proofOf = messageProofs(type, id, shown, () => history.messages.value)

  // After a login, load what was missed before it or while another phone had the chat.
  useBus('SDK_READY', () => void history.refresh())
  useBus(`messageRevoked-${type}${id}`, (time) => void history.renewAt(time))

  return { ...history, senders, restart, proofOf }
}
