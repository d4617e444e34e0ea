import { defineStore } from 'pinia'
import { bus } from '@/phone/bus'
import { TYPES, type ImMessage } from '@/phone/messaging'
import { pageScrollTo, topPage } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { getAction } from '../../api/api'
import { getConversationMessageList } from '../../api/common'
import { globel } from '../../api/globel'
import { $mRouter } from '../../common/router'
import { useLatest } from '../../tools/pages/latest'
import { arrivedMessage, bareId, decodeMessages, type GivenMessage } from '../../utils/learn-chat/decode'
import { createChatHistory, type ChatHistory } from '../../utils/learn-chat/history'
import { messageNodes } from '../../utils/learn-chat/messageNodes'
import { sameMessage } from '../../utils/learn-chat/sameMessage'
import { withStoredGroups, withSummary } from '../../utils/learn-chat/summaries'
import { labelTimes } from '../../utils/learn-chat/times'
import type { ConversationMessage, ConversationRecord, GroupMemberRecord } from '../../utils/learn-chat/types'
import { pack } from '../../utils/util'
import { persistent } from '../persistent'
import { personal } from '../sessionEnd'

export { formatnewTime } from '../../utils/learn-chat/times'

/** A text message as HTML for `rich-text`. */
export const replaceEmoji = ({ MsgContent }: ConversationMessage): string | undefined =>
  MsgContent?.Text && messageNodes(MsgContent.Text)

const CHAT_PAGE = '/pagesTimChat/pages/chat/index'
const SCROLL_AFTER = 800

/** messages to store, so that they show at once after a restart */
const STORED = 30

const beginConversation = useLatest()
/** False once another conversation was opened: then responses for this one are dropped. */
let isStillOpen = beginConversation()

/** The history behind `currentMessageList`. */
let history: ChatHistory<ConversationMessage>

function newHistory() {
  history = createChatHistory<ConversationMessage>(
    {
      ask: async (oldest): Promise<ConversationMessage[]> =>
        useConversationStore().askForMessages(oldest?.sendTime),
      ...sameMessage,
      arrange: labelTimes,
      addedOlder: () => bus.emit('loadMessageComplete', true),
    },
    persistent('currentMessageList', [], (messages) => messages.slice(-STORED)),
  )
  return history
}

/** The staff's conversations, and the open one with its messages, oldest first, and its members. */
export const useConversationStore = personal(
  defineStore('conversation', {
    state() {
      const { messages, isComplete, isLoading, isUpToDate, failed } = newHistory()
      return {
        allConversation: persistent('allConversation', []),
        currentConversation: persistent('currentConversation', {}),
        currentMessageList: messages,
        currentMemberList: persistent('currentMemberList', []),
        /** there are no older messages */
        isCompleted: isComplete,
        isLoading,
        /** the newest messages have loaded, and none were missed since */
        isUpToDate,
        /** why messages couldn't be loaded */
        loadingProblem: failed,
      }
    },
    getters: {
      currentConversationID: ({ currentConversation }): string => currentConversation.id ?? '',
      /** The id of the group or person in the open conversation. */
      toAccount(): string | undefined {
        return this.currentConversationType && bareId(this.currentConversationID)
      },
      currentConversationType(): string {
        return /^(?:C2C|GROUP)/.exec(this.currentConversationID)?.[0] ?? ''
      },
      toName({ currentConversation: { userProfile, groupProfile } }): string | undefined {
        return this.currentConversationType === TYPES.CONV_GROUP ? groupProfile?.name : userProfile?.userID
      },
      totalUnreadCount: ({ allConversation }): number =>
        allConversation.reduce((sum, { unreadCount = 0 }) => sum + unreadCount, 0),
    },
    actions: {
      updateAllConversation(list: ConversationRecord[]) {
        this.allConversation = withStoredGroups(list.map(withSummary))
      },
      updateCurrentConversation(conversation: ConversationRecord) {
        this.currentConversation = conversation
      },
      updateCurrentMemberList(members?: GroupMemberRecord[] | null) {
        this.currentMemberList = [...(members ?? [])]
      },
      resetCurrentConversation() {
        isStillOpen = beginConversation()
        history.reset()
        this.currentConversation = {}
        this.currentMemberList = []
      },
      resetAllConversation() {
        this.allConversation = []
      },

      /** Adds a page of older messages above. "loadMessageComplete" tells that the others have moved down. */
      unshiftMessageList(page: GivenMessage[]) {
        history.addOlder(this.decoded(page))
      },
      /** Adds newly arrived messages. A revoked message arrives again and replaces the original. */
      receiveMessage(messages: ImMessage[]) {
        history.take(this.decoded(messages.flatMap((message) => arrivedMessage(message) ?? [])))
      },
      decoded(messages: GivenMessage[]): ConversationMessage[] {
        return decodeMessages(messages, {
          conversation: this.currentConversation,
          members: this.currentMemberList,
        })
      },
      /** Scrolls to the end, where the message will show. The service delivers it like any other. */
      sendMessage() {
        const page = topPage.value
        setTimeout(() => {
          if (topPage.value === page) pageScrollTo({ scrollTop: 99_999 })
        }, SCROLL_AFTER)
      },
      changeMessageStatus(at: number) {
        this.currentMessageList = this.currentMessageList.map((message, place) =>
          place === at ? { ...message, status: 'success' } : message,
        )
      },
      removeMessage({ ID }: ConversationMessage) {
        const at = ID ? this.currentMessageList.findIndex((message) => message.ID === ID) : -1
        if (at >= 0) this.currentMessageList = this.currentMessageList.toSpliced(at, 1)
      },

      /** Opens a conversation for staff. */
      checkoutConversation(conversation: ConversationRecord) {
        this.resetCurrentConversation()
        this.updateCurrentConversation(conversation)
        void this.getGroupMemberList(conversation.id).catch(() => {})
        void this.getMessageList()
        const { id, name = '', subjectName = '', type, avatar = '' } = conversation
        const shown = { toAccount: pack(name), subjectName: pack(subjectName), avatar: pack(avatar) }
        $mRouter.push({ route: CHAT_PAGE, query: { id, type, ...shown } })
      },
      async getGroupMemberList(id?: string) {
        const isWanted = isStillOpen
        const members = await getAction(
          globel.getTotalMemberList,
          { groupId: bareId(id) },
          { isSilent: true },
        )
        if (!isWanted()) return
        this.updateCurrentMemberList(members)
        // Messages that loaded earlier still lack names, photos and formatting.
        if (this.currentMessageList.length) this.currentMessageList = this.decoded(this.currentMessageList)
      },
      loadOlder: (isAskedFor: boolean) => history.loadOlder(isAskedFor),
      /** Loads older messages. A toast tells if there are none. */
      async getMessageList() {
        if (!this.isCompleted) await history.loadMore()
        if (this.isCompleted && this.currentMessageList.length)
          showToast({ title: '没有更多啦', duration: 1500 })
      },
      /** Loads the newest messages again and merges them. */
      refreshMessageList: () => history.refresh(),
      renewMessagesAt: (time?: number) => history.renewAt(time),
      async askForMessages(lastTime?: string): Promise<ConversationMessage[]> {
        const { type } = this.currentConversation
        const page = await getConversationMessageList(type, bareId(this.currentConversationID), { lastTime })
        return this.decoded(page ?? [])
      },
      /** Handles events of the messaging client. */
      onMessageEvent({ name, data }: { name: string; data: ImMessage[] }) {
        const { type, id } = this.currentConversation
        if (name !== 'onMessageReceived' || !id) return
        const open = `${type}${bareId(id)}`
        this.receiveMessage(data.filter(({ conversationID }) => conversationID === open))
      },
    },
  }),
)
