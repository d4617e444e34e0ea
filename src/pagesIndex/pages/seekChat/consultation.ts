import type { StoredChatMessage } from '@/kernel_module/api/paths'
import { CHAT_TYPE } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import type {
  ConversationMessage,
  FormattedChatMessage,
  MessageContent,
} from '@/kernel_module/utils/learn-chat/types'
import { isJson } from '@/kernel_module/utils/util'

type Received = Partial<StoredChatMessage> & FormattedChatMessage

/** A file travels as a JSON text. */
const fileIn = (text: unknown): { url?: string } => (isJson(text) ? JSON.parse(text) : {})

const cards: Record<number, ((message: Received) => MessageContent) | undefined> = {
  [CHAT_TYPE.IMAGE]: ({ messBody }) => ({ Data: 'IMG', imgUrl: fileIn(messBody).url }),
  [CHAT_TYPE.AUDIO]: () => ({ title: '[语音]' }),
  [CHAT_TYPE.COURCE]: ({ product }) => ({
    title: product?.name ?? '[推荐课程]',
    imgUrl: product?.coverImgUrl,
    linkUrl: product && `${$mRoutesConfig.ShopDetails}?id=${product.id}`,
  }),
}

/** A message of a consultation as conversations show it. */
export function shownMessage(message: Received): ConversationMessage {
  const { id, chatId, fromId, fromName, fromPhoto, messBody, sysType, isRevoked } = message
  const card = cards[Number(sysType)]?.(message)
  return {
    id: id ?? chatId,
    senderId: fromId,
    senderName: fromName,
    avatar: fromPhoto,
    isRevoked,
    MsgType: card ? 'TIMCustomElem' : 'TIMTextElem',
    MsgContent: card ?? { Text: String(messBody ?? '') },
  }
}
