import { type Call, gateway } from '../lib/gateway'
import { kept } from '../lib/state'
import { id } from '../school/ids'
import type { School } from '../school/school'
import { now } from '../school/time'

interface MirroredMessage {
  id: string
  conversationId: string
  sysType: string
  messBody: string
  to: string
  fromId: string
  fromName: string
  fromPhoto: string
  sendTime: string
}

/** The gateway's copy of what went through the messaging service, which pages read as history. */
const histories = kept((_school: School) => new Map<string, MirroredMessage[]>())

function history(school: School, conversationId: string): MirroredMessage[] {
  const all = histories(school)
  const messages = all.get(conversationId) ?? []
  all.set(conversationId, messages)
  return messages
}

function keep({ body, user, school }: Call) {
  const messages = history(school, body.conversationId)
  messages.push({
    id: id(`message${body.conversationId}`, messages.length + 1),
    conversationId: body.conversationId,
    sysType: body.sysType,
    messBody: body.messBody,
    to: body.to,
    fromId: user.id,
    fromName: user.nickName,
    fromPhoto: user.photo,
    sendTime: now(),
  })
  return null
}

const list = ({ body, school }: Call) => history(school, body.conversationId)

export default gateway({
  sendAdviceMessage: keep,
  sendClassesMessage: keep,
  sendScheduleMessage: keep,
  getAdviceMessageList: list,
  getClassesMessageList: list,
  getScheduleMessageList: ({ body, school }) =>
    history(school, body.conversationId)
      .filter(({ sendTime }) => !body.lastTime || sendTime < body.lastTime)
      .slice(-(Number(body.size) || 20)),
})
