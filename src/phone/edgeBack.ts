/**
 * iPhones have no back key. In the iPhone app, a swipe from the left edge goes back, and the pages follow the finger.
 * In a browser, the browser does this itself.
 */
import { appFrame } from './frame'
import { countLayers } from './pages/back'
import { timing } from './pages/movingPages'
import { openPages, pressBack, topPage } from './pages/stack'

/** How close to the edge (px) a swipe must start. */
const EDGE = 20
/** How far (px) the finger moves before its direction counts. */
const UNSURE = 4
/** The swipe goes back after this part of the width, or above this speed (px/ms). */
const FAR = 1 / 3
const FAST = 0.5
/** How far to the left the page below starts, as a part of the width. */
const BEHIND = 0.3

interface Finger {
  x: number
  y: number
  time: number
  target: EventTarget
  /** removes its event listeners */
  control: AbortController
  /** how far it has moved to the right (px) */
  way: number
  /** the page below and the top one, or none if they don't move; undefined until the swipe is recognised */
  pages?: HTMLElement[]
}

let finger: Finger | undefined

function letGo(): void {
  finger?.control.abort()
  finger = undefined
}

/** Pages stay in place while a layer covers the top one or if it may be in landscape. */
function movingPages(): HTMLElement[] {
  const top = topPage.value
  if (openPages.length < 2 || countLayers(top) || top?.source.isLandscape || top?.source.canTurn) return []
  return openPages
    .slice(-2)
    .flatMap(({ id }) => document.querySelector<HTMLElement>(`[data-page="${id}"]`) ?? [])
}

function begin({ touches, target, timeStamp: time }: TouchEvent): void {
  if (finger?.pages) return
  letGo()
  const [touch] = touches
  if (!touch || !target || touches.length > 1) return
  const { clientX: x, clientY: y } = touch
  if (x - appFrame().getBoundingClientRect().left >= EDGE) return
  finger = { x, y, time, target, control: new AbortController(), way: 0 }
  // The touched element gets all events of a touch, even if the page removes it meanwhile.
  const options = { capture: true, passive: false, signal: finger.control.signal }
  target.addEventListener('touchmove', move as EventListener, options)
  target.addEventListener('touchend', end as EventListener, options)
  target.addEventListener('touchcancel', end as EventListener, options)
}

function take(taken: Finger): void {
  // Tell the page what it would hear if the system took over the gesture.
  taken.target.dispatchEvent(new Event('touchcancel', { bubbles: true }))
  taken.pages = movingPages()
  const [below] = taken.pages
  if (below) below.style.visibility = 'visible'
}

function keepFromPage(event: TouchEvent): void {
  if (event.cancelable) event.preventDefault()
  event.stopImmediatePropagation()
}

function move(event: TouchEvent): void {
  if (!finger) return
  const { clientX, clientY } = event.touches[0]
  const [right, down] = [clientX - finger.x, Math.abs(clientY - finger.y)]
  if (!finger.pages) {
    if (Math.max(Math.abs(right), down) < UNSURE) return
    if (right <= down) return letGo()
    take(finger)
  }
  keepFromPage(event)
  finger.way = Math.max(0, right)
  const [below, top] = finger.pages!
  if (!below || !top) return
  top.style.transform = `translateX(${finger.way}px)`
  below.style.transform = `translateX(${(finger.way - below.clientWidth) * BEHIND}px)`
}

/** Animates a page from where the finger left it back to its place. */
async function glideHome(page: HTMLElement): Promise<void> {
  const { transform } = page.style
  page.style.transform = ''
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return
  await page.animate({ transform: [transform, 'none'] }, timing).finished
}

function end(event: TouchEvent): void {
  if (!event.isTrusted) return
  if (!finger?.pages) return letGo()
  keepFromPage(event)
  const { way, time, pages } = finger
  letGo()
  const isBack =
    event.type === 'touchend' && (way > appFrame().clientWidth * FAR || way / (event.timeStamp - time) > FAST)
  const [below, top] = pages
  // The top page's exit animation starts from its current position.
  if (isBack) pressBack()
  else if (top) void glideHome(top)
  if (below) void glideHome(below).then(() => (below.style.visibility = ''))
}

export function goBackFromEdge(): void {
  document.addEventListener('touchstart', begin, { capture: true, passive: true })
  // Safari only lets a touchmove handler prevent scrolling if one was registered before the touch began.
  document.addEventListener('touchmove', () => {}, { passive: false })
}
