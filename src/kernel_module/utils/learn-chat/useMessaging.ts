import { useEventListener } from '@vueuse/core'
import { useBus } from '@/phone/bus'
import { $store } from '../../store'
import { startChat } from './imSession'

/**
 * Runs `begin` once messaging is there, and again after each login. What comes back signs in where nobody has yet, as
 * often as it is called, and tells whether that worked.
 *
 *   const enter = useMessaging(() => joinRoom(lessonId))
 *   useLoads(enter)
 *
 * The staff, whose client also keeps their conversations, sign in by `$timInit.init`.
 */
export function useMessaging(
  begin: () => unknown,
  signIn: () => Promise<unknown> = () => startChat($store.user.userInfo.id ?? ''),
): () => Promise<boolean> {
  let hasFailed = false

  async function enter() {
    if ($store.user.imHasLogin) {
      await begin()
      return true
    }
    hasFailed = await signIn().then(
      () => false,
      () => true,
    )
    return !hasFailed
  }

  useBus('SDK_READY', begin)
  // Not after every break: who was sent away by another phone would take it back from that one.
  useEventListener(window, 'online', () => hasFailed && enter())
  return enter
}
