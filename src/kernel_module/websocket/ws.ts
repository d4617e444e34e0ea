import { Client, type StompSubscription } from '@stomp/stompjs'
import { config } from '../common/config'
import { log } from '../tools/log'
import { normalize } from '../tools/calls/normalize'

/** The fields of the CONNECT frame. */
export type WsConnectHeader = Record<string, string>

type Callback<Body = unknown> = (body: Body) => void

interface Subscribed {
  callback: Callback
  /** set while connected */
  subscription?: StompSubscription
}

const HEART_BEAT = 5000
const CONNECT_PATIENCE = 10_000

/** The token is a credential: keep it out of the log. */
const withoutToken = (trace: string) => trace.replace(/^(token:).*$/gm, '$1***')

/** A connection to the backend's live socket. It reconnects and subscribes again until `disconnect`. */
export class Ws {
  reconnectInterval = 10_000
  debug = true
  header: WsConnectHeader
  private readonly url = config.wssUrl
  private client?: Client
  private reconnectId?: ReturnType<typeof setTimeout>
  private readonly subscribes = new Map<string, Subscribed>()

  private readonly onConnect: () => void
  private readonly onLost: () => void
  /** when it last reconnected without a pause */
  private cameBackAt = -Infinity

  constructor({
    header = {},
    onConnect = () => {},
    onLost = () => {},
  }: {
    header?: WsConnectHeader
    onConnect?: () => void
    onLost?: () => void
  } = {}) {
    this.header = header
    this.onConnect = onConnect
    this.onLost = onLost
    this.connect()
  }

  connect(header = this.header): void {
    this.header = header
    if (this.client?.connected) return
    this.drop()
    // Don't wait for the next attempt once the phone is online again.
    globalThis.addEventListener?.('online', this.comeBack)
    let isAccepted = false
    const client: Client = new Client({
      brokerURL: this.url,
      connectHeaders: header,
      heartbeatIncoming: HEART_BEAT,
      heartbeatOutgoing: HEART_BEAT,
      connectionTimeout: CONNECT_PATIENCE,
      // This class reconnects by itself.
      reconnectDelay: 0,
      // Don't wait for a dead connection to close properly: that takes half a minute of the lesson.
      discardWebsocketOnCommFailure: true,
      debug: (trace) => this.debug && log.info(withoutToken(trace)),
      onConnect: () => {
        if (this.client !== client) return
        isAccepted = true
        for (const [destination, { callback }] of this.subscribes) this.subscribe(destination, callback)
        this.onConnect()
      },
      onWebSocketClose: () => {
        if (this.client === client) this.lost(isAccepted)
      },
    })
    this.client = client
    client.activate()
  }

  disconnect(): void {
    globalThis.removeEventListener?.('online', this.comeBack)
    this.drop()
    this.subscribes.clear()
  }

  /** Calls back with the parsed body of each message. */
  subscribe<Body>(destination: string, callback: Callback<Body>): void {
    const known = this.subscribes.get(destination)
    if (known?.subscription) return
    const subscribed: Subscribed = { callback: callback as Callback }
    this.subscribes.set(destination, subscribed)
    if (!this.client?.connected) return
    subscribed.subscription = this.client.subscribe(destination, ({ body }) => {
      const record = readBody(body)
      if (record !== undefined) subscribed.callback(record)
    })
  }

  unsubscribe(destination: string): void {
    if (this.client?.connected) this.subscribes.get(destination)?.subscription?.unsubscribe()
    this.subscribes.delete(destination)
  }

  send(destination: string, body: string): void {
    if (this.client?.connected) this.client.publish({ destination, body })
  }

  private readonly comeBack = (): void => this.connect()

  /** Reconnects at once if the connection had worked. Waits if the server refused, or soon closed it again. */
  private lost(isAccepted: boolean): void {
    this.drop()
    this.onLost()
    const isAtOnce = isAccepted && Date.now() - this.cameBackAt > this.reconnectInterval
    if (isAtOnce) this.cameBackAt = Date.now()
    this.reconnectId = setTimeout(this.comeBack, isAtOnce ? 0 : this.reconnectInterval)
  }

  /** Forgets the client at once: it counts as connected until the server has confirmed the end. */
  private drop(): void {
    clearTimeout(this.reconnectId)
    for (const subscribed of this.subscribes.values()) subscribed.subscription = undefined
    const { client } = this
    this.client = undefined
    void client?.deactivate()
  }
}

function readBody(text: string): unknown {
  try {
    return normalize(JSON.parse(text) as unknown)
  } catch {
    log.warn('live socket: a frame without JSON')
    return undefined
  }
}
