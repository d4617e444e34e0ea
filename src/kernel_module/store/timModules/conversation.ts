import { defineStore } from 'pinia'
import { bus } from '@/phone/bus'
import { TYPES, type ImMessage } from '@/phone/messaging'
import { getCurrentPages, pageScrollTo } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { getAction } from '../../api/api'
import { globel } from '../../api/globel'
import { $mRouter } from '../../common/router'
import { useLatest } from '../../tools/pages/latest'
import { currentUser } from '../../tools/calls/session'
import { arrivedMessage, bareId, decodeMessages } from '../../utils/learn-chat/decode'
import { messageNodes } from '../../utils/learn-chat/messageNodes'
import { withStoredGroups, withSummary } from '../../utils/learn-chat/summaries'
import { labelTimes } from '../../utils/learn-chat/times'
import type { ConversationMessage, ConversationRecord, GroupMemberRecord } from '../../utils/learn-chat/types'
import { persistent } from '../persistent'
import { personal } from '../sessionEnd'

export { formatnewTime } from '../../utils/learn-chat/times'

/** A text message as `rich-text` shows it. */
export const replaceEmoji = ({ MsgContent }: ConversationMessage): string | undefined =>
  MsgContent?.Text && messageNodes(MsgContent.Text)

const CHAT_PAGE = '/pagesTimChat/pages/chat/index'
const SCROLL_AFTER = 800

const beginConversation = useLatest()
/** What was asked for another conversation is of no use to the one that is open now. */
let isStillOpen = beginConversation()

/** The staff's conversations, and the one that is open: its messages, oldest first, and its members. */
export const useConversationStore = personal(
  defineStore('conversation', {
    state: () => ({
      allConversation: persistent<ConversationRecord[]>('allConversation', []),
      currentConversation: persistent<ConversationRecord>('currentConversation', {}),
      // Stored with its first page alone: with a thousand messages, writing all of them would hold up the scrolling.
      currentMessageList: persistent<ConversationMessage[]>('currentMessageList', []),
      currentMemberList: persistent<GroupMemberRecord[]>('currentMemberList', []),
      /** There are no older messages. */
      isCompleted: false,
      isLoading: false,
    }),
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
        this.currentConversation = {}
        this.currentMessageList = []
        this.currentMemberList = []
        this.isCompleted = false
        this.isLoading = false
      },
      resetAllConversation() {
        this.allConversation = []
      },

      /** Puts a page of older messages before those on show. "loadMessageComplete" tells that they have moved down. */
      unshiftMessageList(page: ConversationMessage[]) {
        const older = this.decoded(page)
        if (!this.currentMessageList.length) {
          this.currentMessageList = labelTimes(older)
          return
        }
        // One that arrived while the first page was on its way stands in both.
        const shown = new Set(this.currentMessageList.map(({ id }) => id))
        this.currentMessageList.unshift(...older.filter(({ id }) => !shown.has(id)))
        // The former oldest may follow within minutes: its date goes now, not with the next message that arrives.
        labelTimes(this.currentMessageList)
        bus.emit('loadMessageComplete', true)
      },
      /** Adds what has just arrived. One that was taken back arrives again, and replaces the one on show. */
      receiveMessage(messages: ImMessage[]) {
        const arrived = this.decoded(messages.flatMap((message) => arrivedMessage(message) ?? []))
        for (const message of arrived) {
          const at = this.currentMessageList.findIndex(({ id }) => id === message.id)
          if (at < 0) this.currentMessageList.push(message)
          else this.currentMessageList[at] = message
        }
        labelTimes(this.currentMessageList)
      },
      decoded(messages: ConversationMessage[]): ConversationMessage[] {
        return decodeMessages(messages, {
          conversation: this.currentConversation,
          members: this.currentMemberList,
        })
      },
      /** The message comes back from the service by itself; this shows the end of the page, where it will stand. */
      sendMessage() {
        const page = getCurrentPages().at(-1)
        setTimeout(() => {
          if (getCurrentPages().at(-1) === page) pageScrollTo({ scrollTop: 99_999 })
        }, SCROLL_AFTER)
      },
      changeMessageStatus(at: number) {
        const message = this.currentMessageList[at]
        if (message) message.status = 'success'
      },
      removeMessage({ ID }: ConversationMessage) {
        const at = ID ? this.currentMessageList.findIndex((message) => message.ID === ID) : -1
        if (at >= 0) this.currentMessageList.splice(at, 1)
      },

      /** The staff's way into a conversation. */
      checkoutConversation(conversation: ConversationRecord) {
        this.resetCurrentConversation()
        this.updateCurrentConversation(conversation)
        void this.getGroupMemberList(conversation.id).catch(() => {})
        void this.getMessageList().catch(() => {})
        const { name = '', type } = conversation
        $mRouter.push({ route: CHAT_PAGE, query: { toAccount: encodeURIComponent(name), type } })
      },
      async getGroupMemberList(id?: string) {
        const isWanted = isStillOpen
        const members = await getAction(globel.getTotalMemberList, { groupId: bareId(id) })
        if (!isWanted()) return
        this.updateCurrentMemberList(members)
        // Messages that were quicker are still without names and photos.
        if (this.currentMessageList.length) this.currentMessageList = this.decoded(this.currentMessageList)
      },
      /** Loads the messages before the oldest one on show. Whoever looks for them is told when there are none. */
      async getMessageList(isAskedFor = true) {
        if (this.isCompleted) return showToast({ title: '没有更多啦', duration: 1500 })
        if (this.isLoading) return
        this.isLoading = true
        const isWanted = isStillOpen
        try {
          const page = await this.askForMessages()
          if (!isWanted()) return
          if (page?.length) this.unshiftMessageList(page)
          else {
            this.isCompleted = true
            if (isAskedFor && this.currentMessageList.length)
              showToast({ title: '没有更多啦', duration: 1500 })
          }
        } finally {
          if (isWanted()) this.isLoading = false
        }
      },
      askForMessages() {
        const lastTime = this.currentMessageList[0]?.sendTime ?? ''
        const partner = bareId(this.currentConversationID)
        const own = currentUser().id
        return this.currentConversation.type === TYPES.CONV_GROUP
          ? getAction(globel.groupMessageList, { groupId: partner, userId: own, lastTime })
          : getAction(globel.singleMessageList, { receiverId: partner, senderId: own, lastTime })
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
