import { readonly, ref, shallowReactive, watchPostEffect, type Ref } from 'vue'

/** How far from the screen a module is drawn already, px. */
const NEAR = 900

/** Modules whose content is still to come, each with whether it is in sight. */
const gaps = shallowReactive(new Map<Element, boolean>())

const mustWait = (module: Element) =>
  Array.from(gaps).some(
    ([gap, isInSight]) =>
      isInSight &&
      gap.parentElement === module.parentElement &&
      gap.compareDocumentPosition(module) & Node.DOCUMENT_POSITION_FOLLOWING,
  )

/** Tells at once, and again whenever it changes, whether the box stands within so many pixels of the screen. */
function watchPlace(box: Element, margin: number, tell: (isWithin: boolean) => void): () => void {
  const { top, bottom } = box.getBoundingClientRect()
  tell(top < window.innerHeight + margin && bottom > -margin)
  // Only the box that scrolls can be made larger than it is.
  const root = box.closest('.page-scroll')
  const observer = new IntersectionObserver((entries) => tell(entries.at(-1)!.isIntersecting), {
    root,
    rootMargin: `${margin}px 0px`,
  })
  observer.observe(box)
  return () => observer.disconnect()
}

/**
 * When a module's content may appear: once it is there and near enough to be worth drawing, and nothing above it in
 * sight is still to come. So what is being read stays in its place. While it is held up, nothing of the module is to be
 * seen: its title would move, too. `isSteady`: what stands in for the content is as high as the content, and nobody has
 * to wait for it.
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
    const end = watchPlace(module, 0, (isWithin) => gaps.set(module, isWithin))
    onCleanup(() => {
      end()
      gaps.delete(module)
    })
  })

  watchPostEffect(() => {
    if (!box.value || hasTurn.value) return
    isHeldUp.value = mustWait(box.value)
    hasTurn.value = isNear.value && isReady() && !isHeldUp.value
  })

  return { hasTurn: readonly(hasTurn), isHeldUp: readonly(isHeldUp) }
}
