/** Controls that only handle touch events. */
const TOUCHED = '.van-swipe, .van-picker, .van-slider, [data-swiped]'

/** A mouse that moves less than this (px) still clicks. */
const UNSTEADY = 5

/**
 * What a drag does once it has begun: `scrolling` moves a row, `touching` imitates a finger.
 * `begin` picks one of them.
 */
interface Drag {
  move: (event: PointerEvent) => void
  end: (event: PointerEvent) => void
}

/**
 * Builds the touch event from a plain event, because not every desktop browser has `TouchEvent`.
 * At the end no finger is left in `touches`, but `changedTouches` still tells where it was lifted.
 */
function tell(type: string, target: EventTarget, { clientX, clientY, pageX, pageY }: PointerEvent): void {
  const touch = { identifier: 0, target, clientX, clientY, pageX, pageY }
  const touches = type === 'touchend' ? [] : [touch]
  const event = new CustomEvent(type, { bubbles: true, cancelable: true })
  target.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [touch] }))
}

/**
 * The target stays the element where the mouse went down, even if the pointer leaves it, as with a
 * real finger.
 */
function touching(target: Element, down: PointerEvent): Drag {
  tell('touchstart', target, down)
  return {
    move: (event) => tell('touchmove', target, event),
    end: (event) => tell('touchend', target, event),
  }
}

function scrolling(row: Element, down: PointerEvent): Drag {
  // A free row follows the pointer: from 200, pressed at 300 and moved to 250, it scrolls to 250.
  // A paged row waits for the release, then turns one width in that direction.
  const from = row.scrollLeft
  // Rows with scroll snapping turn one page at a time.
  const isPaged = getComputedStyle(row).scrollSnapType !== 'none'
  return {
    move: ({ clientX }) => {
      if (!isPaged) row.scrollTo({ left: from + down.clientX - clientX, behavior: 'instant' })
    },
    end: ({ clientX }) => {
      const left = Math.sign(down.clientX - clientX) * row.clientWidth
      if (isPaged) row.scrollBy({ left, behavior: 'smooth' })
    },
  }
}

function rowAround(target: Element): Element | undefined {
  const isRow = (element: Element) =>
    element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX)
  // The search starts at a button or link. Without one there is no row, so text elsewhere can
  // still be selected.
  for (let element = target.closest('button, a'); element; element = element.parentElement)
    if (isRow(element)) return element
  return undefined
}

function stop(event: Event): void {
  event.preventDefault()
  event.stopPropagation()
}

/** Suppresses the click that follows a drag. */
function swallowClick(): void {
  addEventListener('click', stop, { capture: true, once: true })
  // If no click follows, the listener has to go, or it would swallow the next real one.
  setTimeout(() => removeEventListener('click', stop, { capture: true }))
}

function begin(down: PointerEvent): void {
  const target = down.target as Element
  const isTouched = !!target.closest(TOUCHED)
  const row = isTouched ? undefined : rowAround(target)
  if (down.pointerType !== 'mouse' || down.button || !(isTouched || row)) return

  let drag: Drag | undefined
  // One signal removes all the listeners of this press at once.
  const released = new AbortController()
  const { signal } = released
  // Otherwise the browser drags pictures and selects text.
  addEventListener('dragstart', stop, { signal })
  addEventListener('selectstart', stop, { signal })
  addEventListener(
    'pointermove',
    (event) => {
      const way = Math.hypot(event.clientX - down.clientX, event.clientY - down.clientY)
      // A drag starts beyond 5 px: 3 across and 4 down is exactly 5 and still a click. Once
      // started, it goes on even if the pointer returns.
      if (!drag && way > UNSTEADY) drag = row ? scrolling(row, down) : touching(target, down)
      drag?.move(event)
    },
    { signal },
  )
  for (const type of ['pointerup', 'pointercancel'] as const)
    addEventListener(
      type,
      (event) => {
        released.abort()
        if (!drag) return
        drag.end(event)
        swallowClick()
      },
      { signal },
    )
}

/** Lets a mouse drag what a finger swipes, including rows that scroll sideways. Elsewhere it selects text. */
export const dragByMouse = () => addEventListener('pointerdown', begin)
