import { useIntervalFn } from '@vueuse/core'
import { computed, ref, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ScheduleSocketTab } from '@/kernel_module/api/paths'
import { LIVE } from '@/kernel_module/common/lessonState'
import { useLiveTabStore } from '@/kernel_module/store/modules/liveTab'
import { inSession } from '@/kernel_module/tools/calls/session'
import { usePageInSight } from '@/kernel_module/tools/pages/inSight'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { isYes } from '@/kernel_module/utils/util'
import { useWebsocketStore, type StompTabMessage } from '@/kernel_module/websocket/store'
import { onShow, onUnload } from '@/phone/pages'
import type { Lesson } from '../../../../../components/lesson-player/useLesson'
import { mergeExam } from './liveExam'

/** Milliseconds between requests while the socket is down, for example behind a hospital's firewall. */
const POLL = 15_000

const LESSON = 1
export const QUIZ = 2
export const RANKING = 3
export const ANALYSIS = 4

/** What the teacher shows the class: the lesson alone, a quiz, the ranking after it, or the analysis of a question. */
export function useLiveTabs({ lesson, status }: Lesson) {
  const socket = useWebsocketStore()
  const { scheduleId } = lesson.value
  const places: Record<number, string> = {
    [QUIZ]: `/schedule/${scheduleId}/tab/exam`,
    [RANKING]: `/user/schedule/${scheduleId}/tab/rank`,
    [ANALYSIS]: `/schedule/${scheduleId}/tab/analysis`,
  }
  const interactTab = ref(LESSON)
  /** Counts the pushes. A response that was requested before the latest one is outdated. */
  let pushes = 0
  const begin = useLatest()

  function take({ type }: StompTabMessage) {
    pushes += 1
    if (type !== undefined) interactTab.value = Number(type)
  }

  function adopt({ type = LESSON, tabBody, finish }: Partial<ScheduleSocketTab>) {
    const body = tabBody as StompTabMessage | undefined
    const place = places[type]
    if (place && body) {
      // Before the quiz is stored, or it would open although the learner has finished it.
      if (body.examId && isYes(finish)) mergeExam(body.examId, { isDone: true })
      socket.updateMessage({ key: place, list: [body] })
      socket.updateLastMessage(body)
    }
    interactTab.value = Number(type)
  }

  async function getSocketTab() {
    const isLatest = begin()
    const asked = pushes
    const question = getAction(globel.getScheduleSocketTab, { scheduleId }, { isSilent: true })
    const current = await inSession(question).then(
      // The response is empty while the class sees the lesson alone.
      (found) => found ?? {},
      () => undefined,
    )
    if (current && isLatest() && asked === pushes) adopt(current)
  }

  /** This lesson's connection. There is only one at a time, and a lesson that opens on top replaces it. */
  let ownSocket: typeof socket.websock

  function start() {
    socket.connect({ businessKey: scheduleId })
    ownSocket = socket.websock
    socket.subscribe({ destination: `/schedule/${scheduleId}/tab/live`, callback: take })
    for (const destination of Object.values(places)) {
      socket.subscribe({ destination, callback: take, isSaveStore: true })
    }
    void getSocketTab()
  }
  watch(
    () => status.value === LIVE,
    (isLive) => isLive && start(),
  )
  // Request what was pushed before the connection was there, or while it was lost.
  watch(
    () => socket.connections,
    () => status.value === LIVE && getSocketTab(),
  )
  const isInSight = usePageInSight()
  const polling = useIntervalFn(getSocketTab, POLL, { immediate: false })
  watch(
    () => status.value === LIVE && isInSight.value && !socket.isConnected,
    (isNeeded) => (isNeeded ? polling.resume() : polling.pause()),
  )
  onShow(() => ownSocket && ownSocket !== socket.websock && start())
  onUnload(() => {
    if (!ownSocket || ownSocket !== socket.websock) return
    socket.update('messageMap', {})
    useLiveTabStore().SET_EXAMMAP({})
    socket.disconnect()
  })

  const latest = (tab: number) => computed(() => socket.messageMap[places[tab]!]?.at(-1))
  return {
    interactTab,
    isTabShown: computed(
      () => status.value === LIVE && [QUIZ, RANKING, ANALYSIS].includes(interactTab.value),
    ),
    quizRecord: latest(QUIZ),
    ranking: latest(RANKING),
    analysis: latest(ANALYSIS),
  }
}

export type LiveTabs = ReturnType<typeof useLiveTabs>
