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
import { arrivedMessage, bareId, decodeMessages } from '../../utils/learn-chat/decode'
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

/** A text message as `rich-text` shows it. */
export const replaceEmoji = ({ MsgContent }: ConversationMessage): string | undefined =>
  MsgContent?.Text && messageNodes(MsgContent.Text)

const CHAT_PAGE = '/pagesTimChat/pages/chat/index'
const SCROLL_AFTER = 800

/** How many messages are there at once after a restart. */
const STORED = 30

const beginConversation = useLatest()
/** What was asked for another conversation is of no use to the one that is open now. */
let isStillOpen = beginConversation()

/** Behind `currentMessageList` and what is known of it. */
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

/** The staff's conversations, and the one that is open: its messages, oldest first, and its members. */
export const useConversationStore = personal(
  defineStore('conversation', {
    state() {
      const { messages, isComplete, isLoading, isUpToDate, failed } = newHistory()
      return {
        allConversation: persistent('allConversation', []),
        currentConversation: persistent('currentConversation', {}),
        currentMessageList: messages,
        currentMemberList: persistent('currentMemberList', []),
        /** True once there are no older messages. */
        isCompleted: isComplete,
        isLoading,
        /** The newest messages have come, and nothing was missed since. */
        isUpToDate,
        /** Why messages have not come. */
        loadingProblem: failed,
      }
    },
    getters: {
      currentConversationID: ({ currentConversation }): string => currentConversation.id ?? '',
      /** The group or person that the open conversation is with. */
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

      /** Puts a page of older messages before those on show. "loadMessageComplete" tells that they have moved down. */
      unshiftMessageList(page: ConversationMessage[]) {
        history.addOlder(this.decoded(page))
      },
      /** Adds what has just arrived. One that was taken back arrives again, and replaces the one on show. */
      receiveMessage(messages: ImMessage[]) {
        history.take(this.decoded(messages.flatMap((message) => arrivedMessage(message) ?? [])))
      },
      decoded(messages: ConversationMessage[]): ConversationMessage[] {
        return decodeMessages(messages, {
          conversation: this.currentConversation,
          members: this.currentMemberList,
        })
      },
      /** The message comes back from the service by itself; this shows the end of the page, where it will stand. */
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

      /** The staff's way into a conversation. */
      checkoutConversation(conversation: ConversationRecord) {
        this.resetCurrentConversation()
        this.updateCurrentConversation(conversation)
        void this.getGroupMemberList(conversation.id).catch(() => {})
        void this.getMessageList()
        const { id, name = '', type, avatar = '' } = conversation
        $mRouter.push({ route: CHAT_PAGE, query: { id, toAccount: pack(name), type, avatar: pack(avatar) } })
      },
      async getGroupMemberList(id?: string) {
        const isWanted = isStillOpen
        const members = await getAction(globel.getTotalMemberList, { groupId: bareId(id) })
        if (!isWanted()) return
        this.updateCurrentMemberList(members)
        // Messages that were quicker are still without names and photos.
        if (this.currentMessageList.length) this.currentMessageList = this.decoded(this.currentMessageList)
      },
      loadOlder: (isAskedFor: boolean) => history.loadOlder(isAskedFor),
      /** Loads the messages before the oldest one on show, and says so where there are none. */
      async getMessageList() {
        if (!this.isCompleted) await history.loadMore()
        if (this.isCompleted && this.currentMessageList.length)
          showToast({ title: '没有更多啦', duration: 1500 })
      },
      /** Loads the newest messages again, among those on show. */
      refreshMessageList: () => history.refresh(),
      async askForMessages(lastTime?: string): Promise<ConversationMessage[]> {
        const { type } = this.currentConversation
        const page = await getConversationMessageList(type, bareId(this.currentConversationID), { lastTime })
        return this.decoded(page ?? [])
      },
      /** What the messaging client has received. */
      onMessageEvent({ name, data }: { name: string; data: ImMessage[] }) {
        const { type, id } = this.currentConversation
        if (name !== 'onMessageReceived' || !id) return
        const open = `${type}${bareId(id)}`
        this.receiveMessage(data.filter(({ conversationID }) => conversationID === open))
      },
    },
  }),
)
