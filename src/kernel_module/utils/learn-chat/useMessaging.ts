import { onScopeDispose } from 'vue'
import { useTimeoutFn } from '@vueuse/core'
import { useBus } from '@/phone/bus'
import { onHide, onShow } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { onOnline } from '@/phone/timing'
import { $store } from '../../store'
import { startChat } from './imSession'

/** Before another try to sign in (ms). */
const PAUSES = [3000, 6000, 12_000, 30_000, 60_000]

/**
 * Runs `begin` once messaging is there, and again after each login. What comes back signs in where nobody has yet, as
 * often as it is called, and tells whether that worked; whoever has tapped for it reads when it did not. It is then
 * tried again for as long as the page is in sight. Whom another phone has sent away is another matter: no timer takes
 * the chat back from that one.
 *
 *   const enter = useMessaging(() => joinRoom(lessonId))
 *   useLoads(enter)
 *
 * The staff, whose client also keeps their conversations, sign in by `$timInit.init`.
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
