/** The live socket of lessons: what a teacher shows the class goes out here. */
import type { WebSocket } from '@fastify/websocket'
import { FrameImpl, type IRawFrameType, Parser } from '@stomp/stompjs'
import type { ScheduleSocketTab } from '../../src/kernel_module/api/paths'
import type { Fields } from '../lib/gateway'
import { sessionOf } from '../lib/sessions'
import { kept } from '../lib/state'
import type { School } from '../school/school'

const HEART_BEAT = 5000

interface Listener {
  /** As the CONNECT frame brought them. */
  headers: Fields
  /** Destinations by the id of the subscription. */
  subscriptions: Map<string, string>
  send: (command: string, headers: Fields, body?: string) => void
  close: () => void
}

/** "/user/schedule/7/tab/rank" is a place of its own for everybody; all others are for whoever listens. */
const isPersonal = (destination: string) => destination.startsWith('/user/')

export class LiveSocket {
  private readonly listeners = new Set<Listener>()
  /** What the class sees just now, by lesson. */
  readonly tabs = new Map<string, ScheduleSocketTab>()
  private count = 0

  constructor(private readonly school: School) {}

  connect(socket: WebSocket): void {
    const send: Listener['send'] = (command, headers, body = '') =>
      socket.send(FrameImpl.marshall({ command, headers, body, escapeHeaderValues: true }) as string)
    const listener: Listener = { headers: {}, subscriptions: new Map(), send, close: () => socket.close() }
    const beat = setInterval(() => socket.send('\n'), HEART_BEAT)
    const parser = new Parser(
      (frame) => this.take(listener, frame),
      () => {},
    )
    socket.on('message', (data) => parser.parseChunk(String(data)))
    socket.on('close', () => {
      clearInterval(beat)
      this.listeners.delete(listener)
    })
  }

  /** Tells everybody who listens there, or one of them. Returns how many that were. */
  push(destination: string, body: object, userId?: string): number {
    this.remember(destination, body)
    let reached = 0
    for (const { headers, subscriptions, send } of this.listeners) {
      if (userId && headers.userId !== userId) continue
      for (const [subscription, wanted] of subscriptions) {
        if (wanted !== destination) continue
        reached += 1
        const place = { destination, subscription, 'message-id': String(++this.count) }
        send('MESSAGE', { ...place, 'content-type': 'application/json' }, JSON.stringify(body))
      }
    }
    return reached
  }

  drop(): void {
    for (const { close } of this.listeners) close()
  }

  list = () =>
    [...this.listeners].map(({ headers, subscriptions }) => ({
      headers,
      subscriptions: [...subscriptions.values()],
    }))

  private remember(destination: string, body: ScheduleSocketTab | object): void {
    const [, lesson] = /\/schedule\/(.*?)\/tab\//.exec(destination) ?? []
    if (!lesson || !('type' in body) || isPersonal(destination)) return
    const { type, ...tabBody } = body
    this.tabs.set(lesson, { type, tabBody, finish: false })
  }

  private take(listener: Listener, frame: IRawFrameType): void {
    const { command, headers } = FrameImpl.fromRawFrame(frame, true)
    const { id = '', destination = '', receipt } = headers
    if (command === 'CONNECT' || command === 'STOMP') return this.admit(listener, headers)
    if (command === 'SUBSCRIBE') listener.subscriptions.set(id, destination)
    if (command === 'UNSUBSCRIBE') listener.subscriptions.delete(id)
    if (receipt) listener.send('RECEIPT', { 'receipt-id': receipt })
    if (command === 'DISCONNECT') listener.close()
  }

  private admit(listener: Listener, headers: Fields): void {
    if (!headers.token || !sessionOf({ token: headers.token }, this.school)) {
      listener.send('ERROR', { message: '登录已失效' })
      return listener.close()
    }
    listener.headers = headers
    this.listeners.add(listener)
    listener.send('CONNECTED', { version: '1.2', 'heart-beat': `${HEART_BEAT},${HEART_BEAT}` })
  }
}

export const liveSocketOf = kept((school: School) => new LiveSocket(school))
