import { defineStore } from 'pinia'
import { markRaw } from 'vue'
import { onSessionEnd } from '../store/sessionEnd'
import { currentUser } from '../tools/calls/session'
import type { Flag } from '../utils/util'
import { Ws, type WsConnectHeader } from './ws'

/** What the teacher shows to the class. `type`: 2 exam, 3 ranking, 4 analysis, 0 and 1 only the lesson. */
export interface StompTabMessage {
  type?: number
  examId?: string
  examUrl?: string
  /** the question that the teacher presents */
  currentQuestionId?: string
  /** seconds since the exam started */
  examPushPassTime?: number
  rankList?: QuizRank[]
  selfRank?: QuizRank & { rank?: number }
  avgUseTime?: number
  avgRightPercent?: number
  finishNum?: number
  openAnalysis?: Flag
  /** percentage of learners for each letter */
  answerSelect?: Record<string, number>
  questionRightPercent?: number
}

export interface QuizRank {
  stuId: string
  stuName?: string
  rightPercent?: number
  useTime?: number
}

interface Subscription {
  destination: string
  callback: (message: StompTabMessage) => void
  /** Adds messages to `messageMap` and `lastMessage` before the callback runs. */
  isSaveStore?: boolean
}

interface State {
  websock?: Ws
  header: WsConnectHeader
  /** saved messages by destination, oldest first */
  messageMap: Record<string, StompTabMessage[]>
  lastMessage: StompTabMessage
  /** Increases with each connection. Reload data then: messages may have been missed. */
  connections: number
  isConnected: boolean
}

/** The live socket and its messages for a lesson's panels. */
export const useWebsocketStore = defineStore('websocket', {
  state: (): State => ({
    websock: undefined,
    header: {},
    messageMap: {},
    lastMessage: {},
    connections: 0,
    isConnected: false,
  }),
  actions: {
    update<Key extends keyof State>(key: Key, value: State[Key]) {
      Object.assign(this, { [key]: value })
    },
    updateLastMessage(message: StompTabMessage) {
      this.lastMessage = message
    },
    updateMessage({ key, list }: { key: string; list: StompTabMessage[] }) {
      this.messageMap[key] = list
    },
    /** Opens the socket, for a lesson with its id as `businessKey`. Drops previous subscriptions. */
    connect(extra: WsConnectHeader = {}) {
      this.header = {
        businessType: '0',
        businessKey: '',
        userType: '1',
        // Getters, because a reconnect may follow a new login with another token.
        get userId() {
          return currentUser().id ?? ''
        },
        get token() {
          return currentUser().token ?? ''
        },
        ...extra,
      }
      this.disconnect()
      this.messageMap = {}
      const onConnect = () => {
        this.isConnected = true
        this.connections += 1
      }
      const onLost = () => void (this.isConnected = false)
      this.websock = markRaw(new Ws({ header: this.header, onConnect, onLost }))
    },
    subscribe({ destination, callback, isSaveStore }: Subscription) {
      this.websock?.subscribe<StompTabMessage>(destination, (message) => {
        if (isSaveStore) {
          this.updateMessage({ key: destination, list: [...(this.messageMap[destination] ?? []), message] })
          this.updateLastMessage(message)
        }
        callback(message)
      })
    },
    unsubscribe(destination: string) {
      this.websock?.unsubscribe(destination)
    },
    disconnect() {
      this.websock?.disconnect()
      this.isConnected = false
    },
  },
})

// The socket is authenticated as the user who opened it.
onSessionEnd(() => {
  const store = useWebsocketStore()
  store.disconnect()
  store.$reset()
})
