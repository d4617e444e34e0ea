import { useEventListener } from '@vueuse/core'
import { readonly, ref } from 'vue'

/**
 * How much of the page's end the open keyboard covers, px. 0 where the phone makes the page smaller instead, so that
 * whoever keeps this much free stands above the keyboard everywhere.
 */
export function useKeyboardHeight() {
  const height = ref(0)
  const view = window.visualViewport

  function measure() {
    if (!view) return
    const covered = window.innerHeight - view.height * view.scale - view.offsetTop
    height.value = Math.max(0, Math.round(covered))
  }
  if (view) useEventListener(view, ['resize', 'scroll'], measure)
  return readonly(height)
}

/**
 * A keyboard that makes the page smaller can leave the line that is typed in below its edge, or under what is fixed
 * there: not every phone's web view moves it into sight by itself.
 */
export function keepTypedInSight(): void {
  useEventListener(window, 'resize', () => {
    const line = document.activeElement
    if (!line?.matches('input, textarea')) return
    const { x, y, width, height } = line.getBoundingClientRect()
    const shown = document.elementFromPoint(x + width / 2, y + height / 2)
    if (shown !== line) line.scrollIntoView({ block: 'center' })
  })
}
