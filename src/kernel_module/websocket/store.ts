import { defineStore } from 'pinia'
import { markRaw } from 'vue'
import { onSessionEnd } from '../store/sessionEnd'
import { currentUser } from '../tools/calls/session'
import { Ws, type WsConnectHeader } from './ws'

/** What the teacher shows the class: 2 an exam, 3 the ranking, 4 the analysis, 0 and 1 the lesson alone. */
export interface StompTabMessage {
  type?: number
  examId?: string
  examUrl?: string
  /** the question that the teacher presents */
  currentQuestionId?: string
  /** seconds since the exam was pushed */
  examPushPassTime?: number
  rankList?: QuizRank[]
  selfRank?: QuizRank & { rank?: number }
  avgUseTime?: number
  avgRightPercent?: number
  finishNum?: number
  openAnalysis?: boolean
  /** per cent of the learners, by letter */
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
  /** What arrives is in `messageMap` and `lastMessage` before the callback runs. */
  isSaveStore?: boolean
}

interface State {
  websock?: Ws
  header: WsConnectHeader
  /** What was saved, oldest first, by destination. */
  messageMap: Record<string, StompTabMessage[]>
  lastMessage: StompTabMessage
  /** Grows with each time that the connection stands. What was pushed until then has to be asked for. */
  connections: number
}

/** The live socket, and what it brought for the panels of a lesson. */
export const useWebsocketStore = defineStore('websocket', {
  state: (): State => ({ websock: undefined, header: {}, messageMap: {}, lastMessage: {}, connections: 0 }),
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
    /** Opens the socket, for a lesson with its id as `businessKey`. What was subscribed to before is forgotten. */
    connect(extra: WsConnectHeader = {}) {
      this.header = {
        businessType: '0',
        businessKey: '',
        userType: '1',
        // Read for each connection: whoever had to sign in again since the last one has another token.
        get userId() {
          return currentUser().id ?? ''
        },
        get token() {
          return currentUser().token ?? ''
        },
        ...extra,
      }
      this.websock?.disconnect()
      this.messageMap = {}
      this.websock = markRaw(new Ws({ header: this.header, onConnect: () => (this.connections += 1) }))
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
    },
  },
})

// The socket speaks in the name of whoever opened it.
onSessionEnd(() => {
  const store = useWebsocketStore()
  store.disconnect()
  store.$reset()
})
