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
  isOwn,
  keyOf,
  textOf,
  useCopiedHistory,
  type CopiedMessage,
} from '@/kernel_module/utils/learn-chat/copies'
import { decodeMessages } from '@/kernel_module/utils/learn-chat/decode'
import { labelTimes } from '@/kernel_module/utils/learn-chat/times'
import type { ConversationMessage, MessageContent } from '@/kernel_module/utils/learn-chat/types'
import { useBus } from '@/phone/bus'

const cards: Record<number, ((message: CopiedMessage) => MessageContent) | undefined> = {
  [CHAT_TYPE.IMAGE]: (message) => ({ Data: 'IMG', imgUrl: fileIn(message).url }),
  [CHAT_TYPE.AUDIO](message) {
    const { url, duration } = fileIn(message)
    return url ? { voice: { url, duration } } : { title: '[语音]' }
  },
  [CHAT_TYPE.COURCE]: ({ product }) => ({
    title: product?.name ?? '[推荐课程]',
    imgUrl: product?.coverImgUrl,
    linkUrl: product && `${$mRoutesConfig.ShopDetails}?id=${product.id}`,
  }),
}

/** Messages of a consultation as conversations show them. */
function shown(message: CopiedMessage): ConversationMessage[] {
  const { fromId, fromName, fromPhoto, sendTime, sysType, isRevoked, MsgType, MsgContent } = message
  const said = {
    id: keyOf(message),
    senderId: isOwn(message) ? currentUser().id : fromId,
    senderName: fromName,
    avatar: fromPhoto,
    sendTime,
    isRevoked,
  }
  // What a consultant writes at work comes as it does in all other chats.
  if (MsgContent) {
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

/** What the learner and a consultant have written to each other, and what comes in meanwhile. */
export function useConsultation(teacherId = '') {
  const { id = '' } = $store.user.userInfo
  /** The gateway keeps a consultation under this name. */
  const conversationId = teacherId && md5(teacherId + id + config.md5Key)
  const history = useCopiedHistory(`C2C${teacherId}`, {
    ask: async () => (conversationId ? getAdviceMessageList(conversationId) : []),
    // All of it comes at once.
    pageSize: Infinity,
  })
  useBus('SDK_READY', () => void history.refresh())
  const messages = computed(() => labelTimes(history.messages.value.flatMap(shown)))
  return { ...history, messages }
}
