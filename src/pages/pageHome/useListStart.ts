import { unrefElement, type MaybeComputedElementRef } from '@vueuse/core'
import { nextTick } from 'vue'
import { usePageScroll } from '@/phone/pages'

/** For lists that take turns below a strip of names: the next one begins at its top, right below the strip. */
export function useListStart(list: MaybeComputedElementRef, strip: MaybeComputedElementRef) {
  const scroll = usePageScroll()

  return async function showStart(): Promise<void> {
    await nextTick()
    const top = unrefElement(list)?.getBoundingClientRect().top ?? 0
    const bottom = unrefElement(strip)?.getBoundingClientRect().bottom ?? 0
    if (top < bottom) scroll.top -= bottom - top
  }
}
