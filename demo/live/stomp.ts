/** The WebSocket of live lessons: tells the class what the teacher shows. */
import type { WebSocket } from '@fastify/websocket'
import { FrameImpl, type IRawFrameType, Parser } from '@stomp/stompjs'
import type { ScheduleSocketTab } from '../../src/kernel_module/api/paths'
import { flag } from '../../src/kernel_module/utils/util/flag'
import type { Fields } from '../lib/gateway'
import { incoming, outgoing } from '../lib/realism'
import { sessionOf } from '../lib/sessions'
import { kept } from '../lib/state'
import type { Lesson } from '../school/classes'
import { letClassmatesTalk } from './classmates'
import { lessonOfSchool, shownByHand, shownTab, type ShownTab, tabBody, TABS } from '../school/liveLesson'
import type { School } from '../school/school'

/**
 * In milliseconds: 5000 is both the pause between the beats sent by `connect` and the value that
 * CONNECTED announces for both directions, so the two can't drift apart.
 */
const HEART_BEAT = 5000

const tabNames: Record<number, string> = {
  [TABS.quiz]: 'exam',
  [TABS.ranking]: 'rank',
  [TABS.analysis]: 'analysis',
}
/**
 * Ranking differs per user, hence its "/user" prefix: for lesson 7 it gives
 * "/user/schedule/7/tab/rank", while a quiz gives "/schedule/7/tab/exam". A type without an entry
 * in `tabNames` falls back to "live".
 */
const destinationOf = ({ id }: Lesson, type: number) =>
  `${type === TABS.ranking ? '/user' : ''}/schedule/${id}/tab/${tabNames[type] ?? 'live'}`

interface Listener {
  /** The headers of the CONNECT frame. */
  headers: Fields
  /** Destinations by subscription id. */
  subscriptions: Map<string, string>
  send: (command: string, headers: Fields, body?: string) => void
  close: () => void
  /** The tab that this listener got last. */
  tab?: string
}

/** Destinations under "/user/" are different for each user. All others are shared. */
const isPersonal = (destination: string) => destination.startsWith('/user/')

class LiveSocket {
  private readonly listeners = new Set<Listener>()
  /** What each class currently sees, by lesson id. */
  readonly tabs = new Map<string, ScheduleSocketTab>()
  /**
   * Shared by all listeners, so that no two MESSAGE frames of this instance get the same
   * "message-id".
   */
  private count = 0

  constructor(private readonly school: School) {}

  /**
   * The listener starts without headers and joins `listeners` only when `admit` accepts its
   * CONNECT frame. Until then `push`, `show` and `list` don't see it.
   */
  connect(socket: WebSocket, origin: string): void {
    const send: Listener['send'] = (command, headers, text = '') => {
      const body = outgoing(text, { origin })
      socket.send(FrameImpl.marshall({ command, headers, body, escapeHeaderValues: true }) as string)
    }
    const listener: Listener = { headers: {}, subscriptions: new Map(), send, close: () => socket.close() }
    // A lone newline is STOMP's heart-beat.
    const beat = setInterval(() => socket.send('\n'), HEART_BEAT)
    // What `shownTab` returns can change without a call of `show`, so each connection also checks
    // once a second. `follow` compares before it sends, so an unchanged tab costs no frame.
    const round = setInterval(() => this.follow(listener), 1000)
    // One parser per connection, since it holds the state of a frame that arrives in several
    // chunks. The empty callback ignores the client's heart-beats.
    const parser = new Parser(
      (frame) => this.take(listener, frame),
      () => {},
    )
    socket.on('message', (data) => parser.parseChunk(String(data)))
    socket.on('close', () => {
      clearInterval(beat)
      clearInterval(round)
      this.listeners.delete(listener)
    })
  }

  /** Sends a frame to all listeners of a destination, or only to `userId`. Returns how many got it. */
  push(destination: string, body: object, userId?: string): number {
    // Happens even if nobody is subscribed, so a push that reaches 0 still updates `tabs`.
    this.remember(destination, body)
    let reached = 0
    for (const listener of this.listeners) {
      // Adds up subscriptions: a listener that subscribed twice to the destination counts as 2.
      if (!userId || listener.headers.userId === userId) reached += this.send(listener, destination, body)
    }
    return reached
  }

  /** Shows a tab to the class, for tests. */
  show(lesson: Lesson, tab: ShownTab): void {
    // Must come before the loop, because `follow` reads the tab back through `shownTab`.
    shownByHand(this.school).set(lesson.id, tab)
    for (const listener of this.listeners) this.follow(listener)
  }

  /** Sends a listener the lesson's tab when it changes. The app requests the first one itself. */
  private follow(listener: Listener): void {
    const lesson = lessonOfSchool(this.school, listener.headers.businessKey)
    if (!lesson) return
    if (this.school.hasRounds) letClassmatesTalk(this.school, lesson.id)
    const tab = shownTab(this.school, lesson)
    const name = JSON.stringify(tab) ?? ''
    // `undefined` means nothing was compared yet, and '' means the lesson shows no tab. The first
    // call therefore only records the state, while a later step from '' to a quiz is sent.
    const isNew = listener.tab !== undefined && listener.tab !== name
    listener.tab = name
    // The session is looked up only for a change, and `tabBody` then builds the body for that
    // user.
    const user = isNew && sessionOf({ token: listener.headers.token }, this.school)?.user
    if (!tab || !user) return
    const body = { type: tab.type, ...tabBody(this.school, lesson, tab, user) }
    this.send(listener, destinationOf(lesson, tab.type), body)
  }

  private send({ subscriptions, send }: Listener, destination: string, body: object): number {
    // Destinations must match exactly. Each matching subscription gets its own frame, because
    // STOMP clients assign a message by its "subscription" header.
    const wanted = [...subscriptions].filter(([, place]) => place === destination)
    for (const [subscription] of wanted) {
      const place = { destination, subscription, 'message-id': String(++this.count) }
      send('MESSAGE', { ...place, 'content-type': 'application/json' }, JSON.stringify(body))
    }
    return wanted.length
  }

  drop(): void {
    for (const { close } of this.listeners) close()
  }

  list = () =>
    [...this.listeners].map(({ headers, subscriptions }) => ({
      headers,
      subscriptions: [...subscriptions.values()],
    }))

  /**
   * Keeps a pushed tab for the whole class, so personal destinations and bodies without a `type`
   * are skipped. A body { type: 2, a: 1 } for "/schedule/7/tab/live" is stored under "7" with
   * `tabBody` { a: 1 }.
   */
  private remember(destination: string, body: ScheduleSocketTab | object): void {
    const [, lesson] = /\/schedule\/(.*?)\/tab\//.exec(destination) ?? []
    if (!lesson || !('type' in body) || isPersonal(destination)) return
    const { type, ...tabBody } = body
    this.tabs.set(lesson, { type, tabBody, finish: flag(false) })
  }

  private take(listener: Listener, frame: IRawFrameType): void {
    const { command, headers } = incoming(FrameImpl.fromRawFrame(frame, true))
    const { id = '', destination = '', receipt } = headers
    if (command === 'CONNECT' || command === 'STOMP') return this.admit(listener, headers)
    if (command === 'SUBSCRIBE') listener.subscriptions.set(id, destination)
    if (command === 'UNSUBSCRIBE') listener.subscriptions.delete(id)
    if (receipt) listener.send('RECEIPT', { 'receipt-id': receipt })
    // Comes after the receipt, which could no longer be sent once the socket is closing.
    if (command === 'DISCONNECT') listener.close()
  }

  private admit(listener: Listener, headers: Fields): void {
    if (!headers.token || !sessionOf({ token: headers.token }, this.school)) {
      listener.send('ERROR', { message: '登录已失效' })
      return listener.close()
    }
    // `follow` needs these headers: `businessKey` names the lesson and `token` the session.
    listener.headers = headers
    this.listeners.add(listener)
    this.follow(listener)
    listener.send('CONNECTED', { version: '1.2', 'heart-beat': `${HEART_BEAT},${HEART_BEAT}` })
  }
}

/**
 * Listeners live in the instance, so connecting and pushing must get the same one for a school.
 */
export const liveSocketOf = kept((school: School) => new LiveSocket(school))
