import websocket from '@fastify/websocket'
import type { FastifyInstance } from 'fastify'
import type { ImPayload } from '../../src/phone/messaging/types'
import { addDirect, addRecord, chatOfTwo, type ContentType, groupNamed } from '../school/chats'
import { lessonOfSchool, quizId, shownTab, TABS } from '../school/liveLesson'
import type { School } from '../school/school'
import { roomOf } from './room'
import { liveSocketOf } from './stomp'

interface Message {
  /** User ids. `to` can also be a group's id. */
  from: string
  to: string
  content?: string
  contentType?: ContentType
  /** The message kind in a consultation, where phones write to each other without the gateway */
  sysType?: number
  /** What a phone sends to others without the gateway, exactly as it is. */
  payload?: ImPayload
}

/** Empty for messages that go through the gateway. */
const directPayload = ({ payload, sysType, content: messBody }: Message) =>
  sysType === undefined ? payload : { text: JSON.stringify({ messBody, sysType }) }

interface Frame {
  destination: string
  body: object
  /** Sends it to this user only. */
  userId?: string
}

/** Connects phones to messaging and to the live lessons' socket, and lets tests control both. */
export function serveLive(server: FastifyInstance, currentSchool: () => School): { leave: () => void } {
  let isRefusing = false
  const room = () => roomOf(currentSchool())
  const liveSocket = () => liveSocketOf(currentSchool())
  const drop = () => {
    room().drop()
    liveSocket().drop()
  }

  server.register(async (live) => {
    await live.register(websocket)
    live.get('/messaging', { websocket: true }, (socket, { protocol, host }) =>
      isRefusing ? socket.close() : room().connect(socket, `${protocol}://${host}`),
    )
    live.get('/b/socket/wxSocketServer', { websocket: true }, (socket, { protocol, host }) =>
      isRefusing ? socket.close() : liveSocket().connect(socket, `${protocol}://${host}`),
    )
  })

  server.get('/demo/connections', () => ({ messaging: room().people(), liveSocket: liveSocket().list() }))
  server.delete('/demo/connections', () => {
    drop()
    return { code: 1 }
  })
  server.put<{ Body: { refuse?: boolean } }>('/demo/connections', ({ body }) => {
    isRefusing = !!body.refuse
    return { code: 1 }
  })
  server.post<{ Body: Frame }>('/demo/frames', ({ body: { destination, body, userId } }) => ({
    code: 1,
    data: liveSocket().push(destination, body, userId),
  }))
  server.post<{ Body: { scheduleId: string; type: number } }>('/demo/lesson', ({ body }, reply) => {
    const { scheduleId, type, ...given } = body
    const lesson = lessonOfSchool(currentSchool(), scheduleId)
    if (!lesson) return reply.code(404).send({ code: 0, msg: 'no such lesson' })
    // Ranking and analysis always belong to the last quiz.
    const last = shownTab(currentSchool(), lesson)?.examId
    const examId = type === TABS.quiz || !last ? quizId(lesson) : last
    liveSocket().show(lesson, { type, examId, given })
    return { code: 1, data: { examId } }
  })
  server.post<{ Body: Message | Message[] }>('/demo/messages', ({ body }) => {
    const written = [body].flat().map((sent) => {
      const { from, to, content = '', contentType = 'TEXT' } = sent
      const payload = directPayload(sent)
      const chat = groupNamed(currentSchool(), to) ?? chatOfTwo(currentSchool(), from, to)
      const message = payload
        ? addDirect(chat, from, payload)
        : addRecord(chat, from, { contentType, content })
      return { chat, message }
    })
    room().deliver(written)
    return { code: 1 }
  })

  return {
    /** Closes all connections. Phones reconnect and get the new school. */
    leave() {
      isRefusing = false
      drop()
    },
  }
}
