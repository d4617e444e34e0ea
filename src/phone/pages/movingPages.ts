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
const timing = { duration: 250, easing: 'cubic-bezier(0.2, 0.7, 0.3, 1)' }

const edgeOf = (page: Element) =>
  page.classList.contains('from-slide-in-bottom') ? 'translateY(100%)' : 'translateX(100%)'

const isStill = () => lastMove.value === 'none' || matchMedia('(prefers-reduced-motion: reduce)').matches

const hooks = {
  onEnter(page: Element) {
    if (!isStill()) page.animate({ transform: [edgeOf(page), PLACE] }, timing)
  },
  onLeave(page: HTMLElement, done: () => void) {
    if (isStill()) return done()
    page.inert = true
    // The replaced page stays behind the new one until that has arrived.
    const goal = lastMove.value === 'pop' ? edgeOf(page) : PLACE
    page.animate({ transform: [PLACE, goal] }, { ...timing, fill: 'forwards' }).onfinish = done
  },
}

/**
 * Pages that come and go as the last move says. Vue's own group for such things measures all that are there before it
 * lets a new one in: a tap would wait for that.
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
