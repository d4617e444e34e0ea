import { Client, type StompSubscription } from '@stomp/stompjs'
import { config } from '../common/config'
import { log } from '../tools/log'
import { withoutNulls } from '../tools/calls/withoutNulls'

/** The fields of the CONNECT frame, as they are. */
export type WsConnectHeader = Record<string, string>

type Callback<Body = unknown> = (body: Body) => void

interface Subscribed {
  callback: Callback
  /** on the present connection */
  subscription?: StompSubscription
}

const HEART_BEAT = 5000
const CONNECT_PATIENCE = 10_000

/** Carries a credential. */
const withoutToken = (trace: string) => trace.replace(/^(token:).*$/gm, '$1***')

/**
 * One connection to the platform's live socket. It comes back by itself, with everything that was subscribed to, until
 * `disconnect`.
 */
export class Ws {
  reconnectInterval = 10_000
  debug = true
  header: WsConnectHeader
  private readonly url = config.wssUrl
  private client?: Client
  private reconnectId?: ReturnType<typeof setTimeout>
  private readonly subscribes = new Map<string, Subscribed>()

  private readonly onConnect: () => void
  /** When a line that broke was last taken up again without a pause. */
  private cameBackAt = -Infinity

  constructor({
    header = {},
    onConnect = () => {},
  }: {
    header?: WsConnectHeader
    onConnect?: () => void
  } = {}) {
    this.header = header
    this.onConnect = onConnect
    this.connect()
  }

  connect(header = this.header): void {
    this.header = header
    if (this.client?.connected) return
    this.drop()
    // Whoever is back in a network has waited long enough.
    globalThis.addEventListener?.('online', this.comeBack)
    let isAccepted = false
    const client: Client = new Client({
      brokerURL: this.url,
      connectHeaders: header,
      heartbeatIncoming: HEART_BEAT,
      heartbeatOutgoing: HEART_BEAT,
      connectionTimeout: CONNECT_PATIENCE,
      // Coming back is this class's own business.
      reconnectDelay: 0,
      // A line that has died takes no leave: waiting for that costs half a minute of the lesson.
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

  /** The callback gets the body of every frame. */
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

  /** A connection that worked comes back at once. A server that refuses, or soon breaks it off again, is given time. */
  private lost(isAccepted: boolean): void {
    this.drop()
    const isAtOnce = isAccepted && Date.now() - this.cameBackAt > this.reconnectInterval
    if (isAtOnce) this.cameBackAt = Date.now()
    this.reconnectId = setTimeout(this.comeBack, isAtOnce ? 0 : this.reconnectInterval)
  }

  /** A client counts as connected until the server has taken leave, so it is let go of at once. */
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
    return withoutNulls(JSON.parse(text) as unknown)
  } catch {
    log.warn('live socket: a frame without JSON')
    return undefined
  }
}
