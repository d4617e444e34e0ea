import { useTimeoutFn } from '@vueuse/core'
import { computed, getCurrentScope } from 'vue'
import { getScheduleMessageList } from '@/kernel_module/api/common'
import { CHAT_MESSAGE, CHAT_TYPE } from '@/kernel_module/common/baseInfo'
import { $store } from '@/kernel_module/store'
import { useMessageFilterStore } from '@/kernel_module/store/modules/messageFilter'
import { useCopiedHistory } from '@/kernel_module/utils/learn-chat/copies'
import { useMessaging } from '@/kernel_module/utils/learn-chat/useMessaging'
import { joinRoom, sendActivityMessage } from '@/kernel_module/utils/learn-chat/useSocket'
import { onShow } from '@/phone/pages'

const PAGE = 15
/** Before another try to join (ms). */
const PAUSE = 5000

/** The chat of a lesson, whose group has the lesson's id. */
export function useScheduleChat(scheduleId: string, scheduleName: () => string) {
  const { messages, isLoading, isComplete, failed, loadMore, refresh } = useCopiedHistory(
    `GROUP${scheduleId}`,
    {
      ask: (oldest) => getScheduleMessageList(scheduleId, { lastTime: oldest?.sendTime ?? '', size: PAGE }),
      pageSize: PAGE,
    },
  )
  const history = computed(() => {
    if (isLoading.value) return 'loading'
    if (failed.value) return 'failed'
    return isComplete.value ? 'noMore' : ''
  })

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
    if (!$store.user.imHasLogin) return
    try {
      if (!hasJoined) await introduce()
      void refresh()
    } catch {
      // Nobody outside hears what the class says, though the line may be back by now.
      hasJoined = false
      if (scope?.active) joiningAgain.start()
    }
  }
  async function introduce() {
    hasJoined = true
    await joinRoom(scheduleId, scheduleName())
    await send('进来了', CHAT_TYPE.STUDENT_ENTER)
  }
  const joiningAgain = useTimeoutFn(join, PAUSE, { immediate: false })

  /** Without the service the history can be read all the same. */
  const enter = useMessaging(join)
  onShow(() => void enter())
  void enter()
  void loadMore()

  return { messages, history, loadMessageList: loadMore, enter, say }
}
