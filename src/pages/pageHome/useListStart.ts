import { nextTick, type ComponentPublicInstance, type Ref } from 'vue'
import { usePageScroll } from '@/phone/pages'

type Placed = Readonly<Ref<HTMLElement | ComponentPublicInstance | null>>

/** Measured by hand: VueUse's helper would bring the code that it shares with all pages into the first screen. */
function edgesOf({ value }: Placed): DOMRect | undefined {
  const element = value && '$el' in value ? (value.$el as HTMLElement) : value
  return element?.getBoundingClientRect()
}

/** For lists that take turns below a strip of names: the next one begins at its top, right below the strip. */
export function useListStart(list: Placed, strip: Placed) {
  const scroll = usePageScroll()

  return async function showStart(): Promise<void> {
    await nextTick()
    const top = edgesOf(list)?.top ?? 0
    const bottom = edgesOf(strip)?.bottom ?? 0
    if (top < bottom) scroll.top -= bottom - top
  }
}
