import {
  defineComponent,
  getCurrentInstance,
  getTransitionRawChildren,
  h,
  resolveTransitionHooks,
  setTransitionHooks,
  useTransitionState,
} from 'vue'
import { lastMove } from './stack'

const PLACE = 'none'
export const timing = { duration: 250, easing: 'cubic-bezier(0.2, 0.7, 0.3, 1)' }

/** A page that a finger has already moved continues to the right. */
const edgeOf = (page: HTMLElement) =>
  page.classList.contains('from-slide-in-bottom') && !page.style.transform
    ? 'translateY(100%)'
    : 'translateX(100%)'

const isStill = () => lastMove.value === 'none' || matchMedia('(prefers-reduced-motion: reduce)').matches

const slides = new Set<Promise<Animation>>()

function slide(page: Element, transform: [string, string], fill?: FillMode): Promise<Animation> {
  const { finished } = page.animate({ transform }, { ...timing, fill })
  slides.add(finished)
  return finished.finally(() => slides.delete(finished))
}

/** Resolves when all animations have ended. A timer wouldn't do, because a busy phone starts them late. */
export async function slidesEnded(): Promise<void> {
  while (slides.size) await Promise.allSettled(slides)
}

const hooks = {
  onEnter(page: HTMLElement) {
    if (!isStill()) void slide(page, [edgeOf(page), PLACE])
  },
  onLeave(page: HTMLElement, done: () => void) {
    if (isStill()) return done()
    page.inert = true
    // A replaced page stays behind the new one until that has arrived.
    const goal = lastMove.value === 'pop' ? edgeOf(page) : PLACE
    void slide(page, [page.style.transform || PLACE, goal], 'forwards').then(done)
  },
}

/**
 * Animates pages according to the last move. Vue's <TransitionGroup> measures all children before it adds a new one,
 * which would delay the response to a tap.
 */
export const MovingPages = defineComponent((_, { slots }) => {
  const group = getCurrentInstance()!
  const state = useTransitionState()
  return () => {
    const pages = getTransitionRawChildren(slots.default?.() ?? [])
    for (const page of pages) setTransitionHooks(page, resolveTransitionHooks(page, hooks, state, group))
    return h('main', pages)
  }
})
