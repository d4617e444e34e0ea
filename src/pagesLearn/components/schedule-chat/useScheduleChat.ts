import { useTimeoutFn } from '@vueuse/core'
import { computed, getCurrentScope, ref } from 'vue'
import type { Dispatch, Outgoing } from '@/components/chat/useOutbox'
import { getScheduleMessageList } from '@/kernel_module/api/common'
import { CHAT_MESSAGE, CHAT_TYPE } from '@/kernel_module/common/baseInfo'
import { $store } from '@/kernel_module/store'
import { useMessageFilterStore } from '@/kernel_module/store/modules/messageFilter'
import { useCopiedHistory, type CopiedMessage } from '@/kernel_module/utils/learn-chat/copies'
import { useMessaging } from '@/kernel_module/utils/learn-chat/useMessaging'
import {
  announceInLesson,
  getConversationList,
  isWithService,
  joinRoom,
  postToLesson,
  sendActivityMessage,
} from '@/kernel_module/utils/learn-chat/useSocket'
import { formatTime, instantOf } from '@/kernel_module/utils/util'
import { REFUSED } from '@/phone/messaging/errors'
import { onShow } from '@/phone/pages'
import { showToast } from '@/phone/screen'

const PAGE = 15
/** Gateways may ignore `lastTime`, so stop asking for larger pages here. */
const LARGEST_PAGE = 960
/** Milliseconds before the next attempt to join. */
const PAUSE = 5000
/**
 * Each visit to a lesson adds an entry notice, which the chat doesn't show. After so many in a row, older messages load
 * only if the learner asks for them: otherwise, all phones of a class would load all notices.
 */
const MANY_NOTICES = 100

/** Whether the chat shows the message. */
export const hasLine = ({ sysType, isRevoked }: CopiedMessage): boolean =>
  !isRevoked && Number(sysType) !== CHAT_TYPE.STUDENT_ENTER

/** The chat of a lesson. Its group has the lesson's id. */
export function useScheduleChat(scheduleId: string, scheduleName: () => string) {
  const { messages, isLoading, isComplete, failed, loadMore, refresh } = useCopiedHistory(
    `GROUP${scheduleId}`,
    {
      ask: (oldest) =>
        oldest ? askBefore(oldest) : getScheduleMessageList(scheduleId, { lastTime: '', size: PAGE }),
      pageSize: PAGE,
    },
  )

  /** The number of messages before the first one with a line. */
  const hidden = computed(() => {
    const first = messages.value.findIndex(hasLine)
    return first < 0 ? messages.value.length : first
  })

  /**
   * Times have whole seconds, so a page may end in the middle of one. The page before it has to include that second again,
   * and more than it.
   */
  async function askBefore({ sendTime = '' }: CopiedMessage) {
    const lastTime = formatTime(instantOf(sendTime) + 1000)
    // Pages without a line to show are followed by larger ones.
    const first = Math.min(Math.max(PAGE, 4 * hidden.value), LARGEST_PAGE)
    for (let size = first; ; size *= 4) {
      const page = (await getScheduleMessageList(scheduleId, { lastTime, size })) ?? []
      if (page.length < size || page[0].sendTime! < sendTime || size >= LARGEST_PAGE) return page
    }
  }

  const history = computed(() => {
    if (isLoading.value) return 'loading'
    if (failed.value) return 'failed'
    if (isComplete.value) return 'noMore'
    return hidden.value < MANY_NOTICES ? '' : 'paused'
  })

  /** Each message needs a new object. */
  const recordOf = (messBody: string, sysType: number = CHAT_TYPE.STUDENT_TEXT) => ({
    ...CHAT_MESSAGE($store.user.userInfo.ocode ?? ''),
    to: scheduleId,
    messBody,
    userType: '2',
    sysType,
  })

  /**
   * The number of the newest message that the phone has heard of. The messaging library keeps the conversations on the phone.
   * `getConversationProfile` would send a request first, and delay the learner's message.
   */
  async function lastSequence() {
    const conversations = await getConversationList()
    const chat = conversations.find(({ conversationID }) => conversationID === `GROUP${scheduleId}`)
    return String(chat?.lastMessage?.lastSequence ?? 0)
  }

  function dispatch({ id, messBody }: Outgoing): Dispatch {
    /** Replaces the school's forbidden words with asterisks. */
    const record = async () => recordOf(await useMessageFilterStore().filterKeyWord(messBody))
    let time: number | undefined
    return {
      async post() {
        time = (await postToLesson(scheduleId, await record(), id)).time
      },
      proof: {
        takeSnapshot: async () => [await lastSequence()],
        isProcessed: ([sequence]) => isWithService(scheduleId, id, Number(sequence)),
      },
      done: async () => announceInLesson(scheduleId, await record(), id, time),
    }
  }

  const scope = getCurrentScope()
  let hasJoined = false
  /** The group takes no more members. The learner can still read the history. */
  const isFull = ref(false)
  async function join() {
    // If another phone has taken over the chat, this one joins after the next login.
    if (!$store.user.imHasLogin) return
    try {
      if (!hasJoined) await introduce()
      isFull.value = false
      void refresh()
    } catch (reason) {
      hasJoined = false
      isFull.value = (reason as { code?: number }).code === REFUSED.full
      // Only members of the group receive its messages, so keep trying to join.
      if (scope?.active && !isFull.value) joiningAgain.start()
    }
  }
  async function introduce() {
    hasJoined = true
    await joinRoom(scheduleId, scheduleName())
    try {
      await sendActivityMessage(scheduleId, recordOf('进来了', CHAT_TYPE.STUDENT_ENTER))
    } catch {
      // This announcement is optional.
    }
  }
  const joiningAgain = useTimeoutFn(join, PAUSE, { immediate: false })

  /** The history can also be read if the messaging service is unavailable. */
  const enter = useMessaging(join)
  onShow(() => void enter())
  void enter()
  void loadMore()

  /** The learner has tapped to open the chat. */
  async function open() {
    await enter(true)
    if (isFull.value) showToast({ title: '聊天室还是满的，请稍后再试' })
  }

  return { messages, history, isFull, loadMessageList: loadMore, open, dispatch }
}
