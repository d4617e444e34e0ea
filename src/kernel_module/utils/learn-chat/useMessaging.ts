import { onScopeDispose } from 'vue'
import { useTimeoutFn } from '@vueuse/core'
import { useBus } from '@/phone/bus'
import { onHide, onShow } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { onOnline } from '@/phone/timing'
import { $store } from '../../store'
import { startChat } from './imSession'

/** in milliseconds, before each retry */
const PAUSES = [3000, 6000, 12_000, 30_000, 60_000]

/**
 * Runs `begin` after each login to the messaging service, and after each reconnect. The returned function signs in if
 * necessary and resolves with true if that worked. With `isAskedFor`, a toast tells about a failure. Failed logins are
 * retried while the page is in sight. If another phone has taken over the chat, there are no retries: the two would keep
 * signing each other out.
 *
 *   const enter = useMessaging(() => joinRoom(lessonId))
 *   useLoads(enter)
 *
 * Staff pages pass `$timInit.init` as `signIn`, because they also need the conversations.
 */
export function useMessaging(
  begin: () => unknown,
  signIn: () => Promise<unknown> = () => startChat($store.user.userInfo.id ?? ''),
): (isAskedFor?: boolean) => Promise<boolean> {
  let failures = 0
  let isInSight = true
  const pause = () => PAUSES[Math.min(failures, PAUSES.length) - 1]
  const nextTry = useTimeoutFn(() => enter(), pause, { immediate: false })

  async function enter(isAskedFor = false) {
    nextTry.stop()
    if ($store.user.imHasLogin) {
      await begin()
      return true
    }
    try {
      await signIn()
      return true
    } catch {
      failures += 1
      if (isAskedFor) showToast({ title: '聊天连接失败，请稍后再试' })
      if (isInSight) nextTry.start()
      return false
    }
  }

  useBus('SDK_READY', () => {
    failures = 0
    nextTry.stop()
    return begin()
  })
  const tryNow = () => failures > 0 && enter()
  onOnline(tryNow)
  onShow(() => {
    isInSight = true
    void tryNow()
  })
  function rest() {
    isInSight = false
    nextTry.stop()
  }
  onHide(rest)
  onScopeDispose(rest)

  return enter
}
