import { readonly, ref, shallowReactive, watchPostEffect, type Ref } from 'vue'

/** Distance from the screen (px) at which a module is rendered. */
const NEAR = 900

/** After this time (ms), showing something matters more than avoiding a jump. */
export const LONGEST = 4000

/** Modules whose content hasn't loaded, and whether each is in view. */
const gaps = shallowReactive(new Map<Element, boolean>())

const mustWait = (module: Element) =>
  Array.from(gaps).some(
    ([gap, isInSight]) =>
      isInSight &&
      gap.parentElement === module.parentElement &&
      gap.compareDocumentPosition(module) & Node.DOCUMENT_POSITION_FOLLOWING,
  )

/** Reports whether the box is within `margin` px of the screen, at once and on each change. */
function watchPlace(box: Element, margin: number, tell: (isWithin: boolean) => void): () => void {
  const { top, bottom } = box.getBoundingClientRect()
  tell(top < window.innerHeight + margin && bottom > -margin)
  // `rootMargin` only extends the element that scrolls.
  const root = box.closest('.page-scroll')
  const observer = new IntersectionObserver((entries) => tell(entries.at(-1)!.isIntersecting), {
    root,
    rootMargin: `${margin}px 0px`,
  })
  observer.observe(box)
  return () => observer.disconnect()
}

/**
 * Decides when a module's content may appear: it has loaded, is near the screen, and no visible module above it is
 * still loading, unless that takes long. So the text that the user is reading doesn't move. Until then the whole module
 * is hidden, because its title would move, too. `isSteady`: the placeholder has the content's height, so the modules
 * below needn't wait.
 */
export function useTurn(
  box: Readonly<Ref<HTMLElement | null>>,
  isReady: () => boolean,
  isSteady?: () => boolean,
) {
  const isNear = ref(false)
  const hasTurn = ref(false)
  const isHeldUp = ref(false)

  watchPostEffect((onCleanup) => {
    if (!box.value || hasTurn.value) return
    onCleanup(watchPlace(box.value, NEAR, (isWithin) => (isNear.value = isWithin)))
  })

  watchPostEffect((onCleanup) => {
    const module = box.value
    if (!module || isReady() || isSteady?.()) return
    const stopWatching = watchPlace(module, 0, (isWithin) => gaps.set(module, isWithin))
    function giveUp() {
      stopWatching()
      gaps.delete(module!)
    }
    const timer = setTimeout(giveUp, LONGEST)
    onCleanup(() => {
      clearTimeout(timer)
      giveUp()
    })
  })

  watchPostEffect(() => {
    if (!box.value || hasTurn.value) return
    isHeldUp.value = mustWait(box.value)
    hasTurn.value = isNear.value && isReady() && !isHeldUp.value
  })

  return { hasTurn: readonly(hasTurn), isHeldUp: readonly(isHeldUp) }
}
