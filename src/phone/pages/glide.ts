import { tryOnScopeDispose, useEventListener, useResizeObserver } from '@vueuse/core'
import type { Ref } from 'vue'
import { usePageRecord } from './hooks'

const DURATION = 300

/** The part of the way that is left after a part of the time: fast at first, then slower. */
const left = (part: number) => (1 - part) ** 3

/**
 * Scrolls to a part of the page. Until the learner scrolls, it stays in place even if content above it loads late. Its
 * `scroll-margin-top` leaves room for a fixed header.
 *
 *   const glideTo = useGlide(useTemplateRef('content'))
 */
export function useGlide(content: Readonly<Ref<HTMLElement | null>>): (part: Element) => void {
  const page = usePageRecord()
  let goal: Element | undefined
  let frame = 0

  function distanceTo(part: Element): number {
    const head = page.scroller?.getBoundingClientRect().top ?? 0
    return part.getBoundingClientRect().top - head - parseFloat(getComputedStyle(part).scrollMarginTop)
  }

  const moveOn = (way: number) => page.scroller?.scrollBy({ top: way, behavior: 'instant' })

  function stop() {
    cancelAnimationFrame(frame)
    frame = 0
  }
  function letGo() {
    stop()
    goal = undefined
  }

  function glideTo(part: Element): void {
    stop()
    goal = part
    const way = distanceTo(part)
    const begin = performance.now()
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
    const step = (now: number) => {
      const passed = isCalm ? 1 : Math.min(Math.max(now - begin, 0) / DURATION, 1)
      moveOn(distanceTo(part) - way * left(passed))
      frame = passed < 1 ? requestAnimationFrame(step) : 0
    }
    frame = requestAnimationFrame(step)
  }

  useResizeObserver(content, () => {
    if (goal?.getClientRects().length && !frame) moveOn(distanceTo(goal))
  })
  useEventListener(() => page.scroller, ['pointerdown', 'wheel', 'keydown'], letGo, { passive: true })
  tryOnScopeDispose(stop)

  return glideTo
}
