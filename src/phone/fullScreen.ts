import { useEventListener } from '@vueuse/core'
import { onScopeDispose, readonly, ref } from 'vue'
import { isNative } from './device'
import { lockOrientation, orientation, type Orientation } from './orientation'
import { onHide, onShow } from './pages'

interface TurningScreen {
  lock?: (to: 'landscape') => Promise<void>
  unlock?: () => void
}

const FULL: Orientation = 'landscape-primary'

/** Shows or hides the phone's status and navigation bars. */
async function showBars(isShown: boolean) {
  if (!isNative()) return
  const { SystemBars } = await import('@capacitor/core')
  await (isShown ? SystemBars.show() : SystemBars.hide())
}

/**
 * Full screen for a part of a page that has its own controls. While `isFull`, give it the class "full-screen": it then
 * fills the screen in landscape, and the browser or the phone hides its bars if it can.
 */
export function useFullScreen() {
  const isFull = ref(false)
  let before: Orientation = 'any'

  async function enter() {
    if (isFull.value) return
    isFull.value = true
    before = orientation.value
    void showBars(false)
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
    void showBars(true)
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
  // Another page that covers this one needs the bars.
  onHide(() => isFull.value && showBars(true))
  onShow(() => isFull.value && showBars(false))
  onScopeDispose(leave)

  return { isFull: readonly(isFull), enter, leave }
}
