/*
 * Keeps chat messages under their school and conversation id and lists them again. All three kinds
 * of chat write through the same function.
 */
import { type Call, gateway } from '../lib/gateway'
import { consultationOf } from '../school/chats/consultations'
import { copiesIn, keepCopy } from '../school/chats/copies'

function keep({ body, user, school }: Call) {
  keepCopy(school, body.conversationId, user, body)
  return null
}

const list = ({ body, school }: Call) => copiesIn(school, body.conversationId)

export default gateway({
  sendAdviceMessage: keep,
  sendClassesMessage: keep,
  sendScheduleMessage: keep,
  getAdviceMessageList: (call) => [
    ...(consultationOf(call.user, call.body.conversationId) ?? []),
    ...list(call),
  ],
  getClassesMessageList: list,
  // Pages backwards: lastTime itself is excluded, and the last entries before it are taken. A
  // missing, zero or unreadable size means 20.
  getScheduleMessageList: ({ body, school }) =>
    copiesIn(school, body.conversationId)
      .filter(({ sendTime }) => !body.lastTime || sendTime! < body.lastTime)
      .slice(-(Number(body.size) || 20)),
})
