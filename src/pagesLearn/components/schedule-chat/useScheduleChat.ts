import { useTimeoutFn } from '@vueuse/core'
import { getCurrentScope, shallowRef } from 'vue'
import { getScheduleMessageList } from '@/kernel_module/api/common'
import type { StoredChatMessage } from '@/kernel_module/api/paths'
import { CHAT_MESSAGE, CHAT_TYPE } from '@/kernel_module/common/baseInfo'
import { $store } from '@/kernel_module/store'
import { useMessageFilterStore } from '@/kernel_module/store/modules/messageFilter'
import { useMessaging } from '@/kernel_module/utils/learn-chat/useMessaging'
import { joinRoom, sendActivityMessage } from '@/kernel_module/utils/learn-chat/useSocket'
import { withBreaks } from '@/kernel_module/utils/learn-chat/received'
import type { FormattedChatMessage } from '@/kernel_module/utils/learn-chat/types'
import { useBus } from '@/phone/bus'
import { onShow } from '@/phone/pages'

/** As the gateway keeps it, or as it has just come. */
export type ShownMessage = StoredChatMessage & { chatId?: string }

const PAGE = 15
/** Before another try to join (ms). */
const PAUSE = 5000

const idOf = ({ id, chatId }: ShownMessage) => id || chatId

/** The gateway keeps a message under an id of its own: what came over the line is found in the newest page by what it says. */
function withoutCopies(live: ShownMessage[], page: ShownMessage[]): ShownMessage[] {
  const copies = [...page]
  return live.filter(({ fromId, messBody }) => {
    const at = copies.findIndex((one) => one.fromId === fromId && withBreaks(one.messBody ?? '') === messBody)
    if (at >= 0) copies.splice(at, 1)
    return at < 0
  })
}

/** The chat of a lesson, whose group has the lesson's id. */
export function useScheduleChat(scheduleId: string, scheduleName: () => string) {
  /** Oldest first. */
  const messages = shallowRef<ShownMessage[]>([])
  const history = shallowRef<'' | 'loading' | 'failed' | 'noMore'>('')

  async function loadMessageList() {
    if (['loading', 'noMore'].includes(history.value)) return
    history.value = 'loading'
    // What has come over the line meanwhile has no time of the gateway's.
    const lastTime = messages.value.find(({ sendTime }) => sendTime)?.sendTime ?? ''
    try {
      const page = (await getScheduleMessageList(scheduleId, { lastTime, size: PAGE })) ?? []
      messages.value = [...page, ...(lastTime ? messages.value : withoutCopies(messages.value, page))]
      history.value = page.length < PAGE ? 'noMore' : ''
    } catch {
      history.value = 'failed'
    }
  }

  /** The service brings what the learner has sent, too. */
  function take(announced: { message?: FormattedChatMessage }) {
    const { message } = announced
    if (!message) return
    const id = idOf(message as ShownMessage)
    if (id && messages.value.some((held) => idOf(held) === id)) return
    messages.value = [...messages.value, message as ShownMessage]
  }

  /** A record of its own for each message. */
  const send = (messBody: string, sysType: number = CHAT_TYPE.STUDENT_TEXT) =>
    sendActivityMessage(scheduleId, {
      ...CHAT_MESSAGE($store.user.userInfo.ocode ?? ''),
      to: scheduleId,
      messBody,
      userType: '2',
      sysType,
    })

  /** What the school does not want to read in its lessons stands there as asterisks. */
  const say = async (text: string) => send(await useMessageFilterStore().filterKeyWord(text))

  const scope = getCurrentScope()
  let hasJoined = false
  async function join() {
    // Whom another phone has sent away joins with the next login.
    if (hasJoined || !$store.user.imHasLogin) return
    hasJoined = true
    try {
      await joinRoom(scheduleId, scheduleName())
      await send('进来了', CHAT_TYPE.STUDENT_ENTER)
    } catch {
      // Nobody outside hears what the class says, though the line may be back by now.
      hasJoined = false
      if (scope?.active) joiningAgain.start()
    }
  }
  const joiningAgain = useTimeoutFn(join, PAUSE, { immediate: false })

  /** Without the service the history can be read all the same. */
  const enter = useMessaging(join)
  useBus(`chatMessage-GROUP${scheduleId}`, take)
  onShow(() => void enter())
  void enter()
  void loadMessageList()

  return { messages, history, loadMessageList, say }
}
