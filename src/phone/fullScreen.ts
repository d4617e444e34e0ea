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
 * Full screen for a part of a page with controls of its own: it takes the class "full-screen" while `isFull`, lies
 * across the screen, and the browser hides its bars where it can.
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
      // The part fills the app's own frame all the same.
    }
  }

  async function leave() {
    if (!isFull.value) return
    isFull.value = false
    if (isNative()) {
      // The next page may have turned the phone already.
      if (orientation.value === FULL) await lockOrientation(before)
      return
    }
    ;(screen.orientation as TurningScreen | undefined)?.unlock?.()
    if (document.fullscreenElement) await document.exitFullscreen().catch(() => {})
  }

  // The browser has ways out of its own.
  useEventListener(document, 'fullscreenchange', () => {
    if (!document.fullscreenElement) void leave()
  })
  onScopeDispose(leave)

  return { isFull: readonly(isFull), enter, leave }
}
