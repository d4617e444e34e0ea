import { useEventListener } from '@vueuse/core'
import { onScopeDispose, readonly, ref } from 'vue'
import { isNative } from './device'
import { lockOrientation, orientation, type Orientation } from './orientation'

interface TurningScreen {
  lock?: (to: 'landscape') => Promise<void>
  unlock?: () => void
}

const FULL: Orientation = 'landscape-primary'

/**
 * Full screen for a part of a page that has its own controls. While `isFull`, give it the class "full-screen": it then
 * fills the screen in landscape, and the browser hides its bars if it can.
 */
export function useFullScreen() {
  const isFull = ref(false)
  let before: Orientation = 'any'

  async function enter() {
    if (isFull.value) return
    isFull.value = true
    before = orientation.value
    if (isNative()) return lockOrientation(FULL)
    try {
      await document.documentElement.requestFullscreen?.({ navigationUI: 'hide' })
      await (screen.orientation as TurningScreen | undefined)?.lock?.('landscape')
    } catch {
      // Not supported: the element still fills the app.
    }
  }

  async function leave() {
    if (!isFull.value) return
    isFull.value = false
    if (isNative()) {
      // The next page may have set its own orientation already.
      if (orientation.value === FULL) await lockOrientation(before)
      return
    }
    ;(screen.orientation as TurningScreen | undefined)?.unlock?.()
    if (document.fullscreenElement) await document.exitFullscreen().catch(() => {})
  }

  // The user can also leave full screen through the browser itself.
  useEventListener(document, 'fullscreenchange', () => {
    if (!document.fullscreenElement) void leave()
  })
  onScopeDispose(leave)

  return { isFull: readonly(isFull), enter, leave }
}
