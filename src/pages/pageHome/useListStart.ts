import { nextTick, type ComponentPublicInstance, type Ref } from 'vue'
import { usePageScroll } from '@/phone/pages'

type Placed = Readonly<Ref<HTMLElement | ComponentPublicInstance | null>>

/** Not VueUse's helper, because that would add more code to the first screen. */
function edgesOf({ value }: Placed): DOMRect | undefined {
  const element = value && '$el' in value ? (value.$el as HTMLElement) : value
  return element?.getBoundingClientRect()
}

/**
 * For lists that take turns below a sticky strip of names: scrolls so that the next list starts right below the strip.
 */
export function useListStart(list: Placed, strip: Placed) {
  const scroll = usePageScroll()

  return async function showStart(): Promise<void> {
    await nextTick()
    const top = edgesOf(list)?.top ?? 0
    const bottom = edgesOf(strip)?.bottom ?? 0
    if (top < bottom) scroll.top -= bottom - top
  }
}
