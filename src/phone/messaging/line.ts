/**
 * A WebSocket that reconnects by itself. Calls wait for it, and are sent again if it breaks before they are answered.
 *
 * Sent: `{id, name, data}`. Received: `{id, data}` or `{id, error}` for a call, `{event, data, at}` for an event.
 */
import { PATIENCE } from './client'
import { MessagingError, silence } from './errors'

export interface Happening {
  event: string
  data: unknown
  /** counts the events delivered to this user */
  at?: number
}

interface Answer {
  id: number
  data?: unknown
  error?: { code: number; message: string }
}

interface Call {
  name: string
  data: unknown
  resolve: (data: unknown) => void
  reject: (reason: unknown) => void
}

/** The timeout of an attempt to connect, and the pauses between attempts (ms). */
const CONNECT_PATIENCE = 10_000
const PAUSES = [300, 1000, 3000, 8000]
/** Pings find connections that have broken silently. */
const CHECK_EVERY = 20_000
const CHECK_PATIENCE = 5000

const GREETING = 0

export interface LineOwner {
  address: string
  /** The login data, sent after every connect. Calls wait until the service has accepted it. */
  greeting: () => unknown
  greeted: (answer: unknown) => void
  refused: (error: MessagingError) => void
  happened: (happening: Happening) => void
}

export class Line {
  private readonly calls = new Map<number, Call>()
  private socket?: WebSocket
  private isReady = false
  private lastId = GREETING
  private failures = 0
  /** For the next attempt, or for the timeout of the current one. */
  private timer?: ReturnType<typeof setTimeout>
  private readonly checks = setInterval(() => this.check(), CHECK_EVERY)

  constructor(private readonly owner: LineOwner) {
    globalThis.addEventListener?.('online', this.check)
    globalThis.document?.addEventListener('visibilitychange', this.check)
    this.connect()
  }

  call<T>(name: string, data?: unknown, patience = PATIENCE): Promise<T> {
    const id = ++this.lastId
    const answer = new Promise<T>((resolve, reject) => {
      this.calls.set(id, { name, data, resolve: resolve as Call['resolve'], reject })
    })
    const timer = setTimeout(() => this.calls.get(id)?.reject(silence()), patience)
    if (this.isReady) this.send(id, { name, data })
    return answer.finally(() => {
      clearTimeout(timer)
      this.calls.delete(id)
    })
  }

  close(): void {
    clearInterval(this.checks)
    clearTimeout(this.timer)
    globalThis.removeEventListener?.('online', this.check)
    globalThis.document?.removeEventListener('visibilitychange', this.check)
    this.drop()
    for (const call of this.calls.values()) call.reject(silence())
  }

  private send(id: number, { name, data }: Pick<Call, 'name' | 'data'>): void {
    this.socket?.send(JSON.stringify({ id, name, data }))
  }

  private connect(): void {
    const socket = new WebSocket(this.owner.address)
    const ofCurrent =
      <Event>(handle: (event: Event) => void) =>
      (event: Event) => {
        if (this.socket === socket) handle(event)
      }
    this.socket = socket
    socket.addEventListener(
      'open',
      ofCurrent(() => this.send(GREETING, { name: 'login', data: this.owner.greeting() })),
    )
    socket.addEventListener(
      'message',
      ofCurrent(({ data }) => this.receive(JSON.parse(String(data)) as Answer | Happening)),
    )
    socket.addEventListener(
      'close',
      ofCurrent(() => this.retry()),
    )
    this.timer = setTimeout(() => this.retry(), CONNECT_PATIENCE)
  }

  private receive(frame: Answer | Happening): void {
    if ('event' in frame) return this.owner.happened(frame)
    const error = frame.error && new MessagingError(frame.error.code, frame.error.message)
    if (frame.id === GREETING) return error ? this.owner.refused(error) : this.ready(frame.data)
    const call = this.calls.get(frame.id)
    if (error) call?.reject(error)
    else call?.resolve(frame.data)
  }

  private ready(answer: unknown): void {
    clearTimeout(this.timer)
    this.failures = 0
    this.isReady = true
    this.owner.greeted(answer)
    for (const [id, call] of this.calls) this.send(id, call)
  }

  private drop(): void {
    const { socket } = this
    this.socket = undefined
    this.isReady = false
    socket?.close()
  }

  private retry(): void {
    this.drop()
    clearTimeout(this.timer)
    const pause = PAUSES[Math.min(this.failures++, PAUSES.length - 1)]
    this.timer = setTimeout(() => this.connect(), pause)
  }

  /** Also runs when the user returns to the app or the phone is back online: then it reconnects at once. */
  private readonly check = (): void => {
    const { socket } = this
    if (!socket) {
      clearTimeout(this.timer)
      this.connect()
    } else if (this.isReady) {
      this.call('ping', undefined, CHECK_PATIENCE).catch(() => this.socket === socket && this.retry())
    }
  }
}
