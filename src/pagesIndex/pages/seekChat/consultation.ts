/*
 * Supplies a consultant chat in the format of the chat components. The history asks for the whole
 * chat by a hashed id, and refreshes when the SDK reports ready. Each stored message then passes
 * through `shown`, which decodes chat-format content or builds a card or plain text, and
 * `labelTimes` processes the flattened list.
 */
import { computed } from 'vue'
import { md5 } from 'js-md5'
import { getAdviceMessageList } from '@/kernel_module/api/common'
import { CHAT_TYPE } from '@/kernel_module/common/baseInfo'
import { config } from '@/kernel_module/common/config'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { currentUser } from '@/kernel_module/tools/calls/session'
import {
  fileIn,
  idsOf,
  isOwn,
  textOf,
  useCopiedHistory,
  type CopiedMessage,
} from '@/kernel_module/utils/learn-chat/copies'
import { decodeMessages } from '@/kernel_module/utils/learn-chat/decode'
import { labelTimes } from '@/kernel_module/utils/learn-chat/times'
import type { ConversationMessage, MessageContent } from '@/kernel_module/utils/learn-chat/types'
import { useBus } from '@/phone/bus'

/**
 * Keyed by `sysType`. A kind without an entry yields undefined, which makes `shown` fall back to
 * text.
 */
const cards: Record<number, ((message: CopiedMessage) => MessageContent) | undefined> = {
  [CHAT_TYPE.IMAGE]: (message) => ({ Data: 'IMG', imgUrl: fileIn(message).url }),
  // Without a url there is nothing to play, so a titled placeholder replaces the voice card.
  [CHAT_TYPE.AUDIO](message) {
    const { url, duration } = fileIn(message)
    return url ? { voice: { url, duration } } : { title: '[语音]' }
  },
  // If the product is missing, the card keeps a placeholder title and has no link.
  [CHAT_TYPE.COURCE]: ({ product }) => ({
    title: product?.name ?? '[推荐课程]',
    imgUrl: product?.coverImgUrl,
    linkUrl: product && `${$mRoutesConfig.ShopDetails}?id=${product.id}`,
  }),
}

/** Converts a stored message to the format of the chat components. */
function shown(message: CopiedMessage): ConversationMessage[] {
  const { fromId, fromName, fromPhoto, sendTime, sysType, isRevoked, MsgType, MsgContent } = message
  const said = {
    ...idsOf(message),
    senderId: isOwn(message) ? currentUser().id : fromId,
    senderName: fromName,
    avatar: fromPhoto,
    sendTime,
    isRevoked,
  }
  // Consultants write from the staff's chat, so their messages have the usual chat format.
  if (MsgContent) {
    // `decodeMessages` gets the content as a JSON string, so both fields are packed again.
    const content = JSON.stringify({ MsgType, MsgContent })
    return decodeMessages([{ ...said, content }], { conversation: { type: 'C2C' }, members: [] })
  }
  const card = cards[Number(sysType)]?.(message)
  return [
    {
      ...said,
      MsgType: card ? 'TIMCustomElem' : 'TIMTextElem',
      MsgContent: card ?? { Text: textOf(message) },
    },
  ]
}

/** The chat between the learner and a consultant, with new messages as they arrive. */
export function useConsultation(teacherId = '') {
  const { id = '' } = $store.user.userInfo
  /** the gateway's id for this chat */
  const conversationId = teacherId && md5(teacherId + id + config.md5Key)
  // Without a teacher there is no conversation id, and `ask` returns an empty list instead of
  // sending a request.
  const history = useCopiedHistory(`C2C${teacherId}`, {
    ask: async () => (conversationId ? getAdviceMessageList(conversationId) : []),
    // The response contains all messages.
    pageSize: Infinity,
  })
  useBus('SDK_READY', () => void history.refresh())
  const messages = computed(() => labelTimes(history.messages.value.flatMap(shown)))
  return { ...history, messages }
}
