/**
 * The iPhone has no back key: in the app a finger from the left edge does what that does elsewhere, and the pages go with
 * it. In a browser the browser does that by itself.
 */
import { appFrame } from './frame'
import { countLayers } from './pages/back'
import { timing } from './pages/movingPages'
import { openPages, pressBack, topPage } from './pages/stack'

/** How far from the edge the finger may begin. */
const EDGE = 20
/** How far it moves before it is clear where to. */
const UNSURE = 4
/** It goes back once it has gone so much of the way, or fast (px/ms). */
const FAR = 1 / 3
const FAST = 0.5
/** The page below comes from so much of the width further left. */
const BEHIND = 0.3

interface Finger {
  x: number
  y: number
  time: number
  target: EventTarget
  /** ends the listening to it */
  control: AbortController
  /** how far it has come to the right */
  way: number
  /** the page on top and the one below it, where these two move; undefined as long as the finger may want something else */
  pages?: HTMLElement[]
}

let finger: Finger | undefined

function letGo(): void {
  finger?.control.abort()
  finger = undefined
}

/** What lies over a page, or stands on its side, stays where it is. */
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
  // What it has touched hears of it to the end, also when the page draws something else in that place meanwhile.
  const options = { capture: true, passive: false, signal: finger.control.signal }
  target.addEventListener('touchmove', move as EventListener, options)
  target.addEventListener('touchend', end as EventListener, options)
  target.addEventListener('touchcancel', end as EventListener, options)
}

function take(taken: Finger): void {
  // What it has touched hears what it hears when the phone itself takes over.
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

/** From where the finger has left it. */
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
  // The page on top leaves from where it is.
  if (isBack) pressBack()
  else if (top) void glideHome(top)
  if (below) void glideHome(below).then(() => (below.style.visibility = ''))
}

export function goBackFromEdge(): void {
  document.addEventListener('touchstart', begin, { capture: true, passive: true })
  // Safari lets nobody keep a page from scrolling unless somebody wanted to before the finger came.
  document.addEventListener('touchmove', () => {}, { passive: false })
}
