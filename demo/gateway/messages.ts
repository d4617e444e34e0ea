import { type Call, gateway } from '../lib/gateway'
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
  getAdviceMessageList: list,
  getClassesMessageList: list,
  getScheduleMessageList: ({ body, school }) =>
    copiesIn(school, body.conversationId)
      .filter(({ sendTime }) => !body.lastTime || sendTime! < body.lastTime)
      .slice(-(Number(body.size) || 20)),
})
