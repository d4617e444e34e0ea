/*
 * Turns a downward drag at the top of a scroller into a refresh, and supplies the distance and
 * style of the circle that shows it. `begin` decides whether a touch may pull, `move` sets the
 * distance, and `release` starts the refresh or resets. They share `isPulling`: once it is false,
 * further moves and the release of that touch do nothing.
 */
import { computed, onScopeDispose, ref, type ShallowRef } from 'vue'

/** Where the refresh circle stops (px), below the page's own header. */
const REST = 70
/**
 * The circle moves half as far as the finger, so a refresh takes a pull of 120 px.
 */
const RELEASE = 60
/** The circle disappears after this long (ms), even if the refresh never ends. */
const LONGEST = 15_000

export function usePullDown(
  scroller: Readonly<ShallowRef<HTMLElement | null>>,
  isEnabled: () => boolean,
  refresh: () => Promise<unknown>,
) {
  const distance = ref(0)
  const isRefreshing = ref(false)
  let start = { x: 0, y: 0 }
  let isPulling = false
  let timer = 0

  function stop() {
    clearTimeout(timer)
    isRefreshing.value = false
    distance.value = 0
  }
  onScopeDispose(stop)

  /** Whether the touch belongs to a scrolled list or a fixed layer in the page. */
  function isForInner(target: EventTarget | null): boolean {
    for (let box = target as Element | null; box && box !== scroller.value; box = box.parentElement) {
      if (box.scrollTop > 0 || getComputedStyle(box).position === 'fixed') return true
    }
    return false
  }

  function begin({ target, touches: [touch] }: TouchEvent) {
    const isAtTop = isEnabled() && !isRefreshing.value && scroller.value?.scrollTop === 0
    isPulling = isAtTop && !isForInner(target)
    if (touch) start = { x: touch.clientX, y: touch.clientY }
  }

  function move({ touches: [touch] }: TouchEvent) {
    if (!isPulling || !touch) return
    const moved = touch.clientY - start.y
    // Only judged before the circle has moved: a first step of 10 px sideways and 4 px down ends
    // the pull.
    const isSideways = !distance.value && Math.abs(touch.clientX - start.x) > moved
    if (isSideways || moved < 0 || scroller.value!.scrollTop > 0) isPulling = false
    distance.value = isPulling ? Math.min(moved * 0.5, REST + 20) : 0
  }

  function release() {
    if (!isPulling) return
    isPulling = false
    if (distance.value < RELEASE) return stop()
    isRefreshing.value = true
    distance.value = REST
    timer = window.setTimeout(stop, LONGEST)
    void refresh().then(stop)
  }

  function cancel() {
    isPulling = false
    // A cancelled touch must not hide the circle of a refresh that is still running.
    if (!isRefreshing.value) stop()
  }

  const style = computed(() => ({
    transform: `translateY(${distance.value}px) rotate(${distance.value * 3}deg)`,
    transition: isPulling ? 'none' : 'transform 200ms',
  }))

  return { distance, isRefreshing, begin, move, release, cancel, style }
}
