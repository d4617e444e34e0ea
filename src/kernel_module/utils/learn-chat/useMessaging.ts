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
 */
export function useMessaging(begin: () => unknown): () => Promise<boolean> {
  let hasFailed = false

  async function enter() {
    const { imHasLogin, userInfo } = $store.user
    if (imHasLogin) {
      await begin()
      return true
    }
    hasFailed = await startChat(userInfo.id ?? '').then(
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
