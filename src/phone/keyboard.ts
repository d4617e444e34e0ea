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
