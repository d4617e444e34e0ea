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
  useBus('SDK_READY', begin)
  return async () => {
    const { imHasLogin, userInfo } = $store.user
    if (imHasLogin) {
      await begin()
      return true
    }
    return startChat(userInfo.id ?? '').then(
      () => true,
      () => false,
    )
  }
}
