/** People tap again when nothing seems to happen. They need this long (ms) to see what has appeared under the finger. */
const TO_SEE = 800
/** A second tap sooner than this (ms) belongs to a double tap. */
const QUICK = 250
/** How long (ms) after a tap a page may still appear, and how often to look. */
const TO_APPEAR = 10_000
const LOOK_EVERY = 100
/** How far apart (px) the two taps may land. */
const SAME_PLACE = 24

const CONTROLS =
  'button, a, label, input, textarea, [role="button"], [role="tab"], [role="checkbox"], [role="switch"]'
const STATES = ['aria-pressed', 'aria-checked', 'aria-expanded', 'aria-label']

interface Tap {
  x: number
  y: number
  time: number
  control: Element | null
  /** before the tap */
  state: string
}

function controlAt({ x, y }: Pick<Tap, 'x' | 'y'>): Element | null {
  const element = document.elementFromPoint(x, y)
  return element?.closest(CONTROLS) ?? element
}

const isControl = (element: Element | null) => !!element?.matches(CONTROLS)
const isBack = (element: Element | null) => !!element?.querySelector(':scope > [aria-label="返回"]')

/** The state of a toggle. Some buttons show it only by their text. */
const stateOf = (control: Element | null) =>
  control && isControl(control)
    ? [...STATES.map((name) => control.getAttribute(name)), control.textContent].join()
    : ''

/**
 * Ignores another tap in the same place if it hits something that the user can't have seen yet: another control has
 * appeared there since the first tap. Also ignores the second tap of a double tap if it would undo a toggle such as a like.
 */
export function ignoreHastyTaps(): void {
  let last: Tap = { x: 0, y: 0, time: -Infinity, control: null, state: '' }
  /** what is at the place of the last tap now, and since when */
  let shown = { control: last.control, since: 0 }
  let looking: ReturnType<typeof setInterval> | undefined
  let isHasty = false

  function look() {
    const now = performance.now()
    const control = controlAt(last)
    if (control !== shown.control) shown = { control, since: now }
    if (now - last.time > TO_APPEAR) clearInterval(looking)
  }

  /** A tap on a video shows its controls, and "back" is in the same place on every page. */
  const isExpected = () => !isControl(last.control) || (isBack(last.control) && isBack(shown.control))

  function isHastyAt(time: number): boolean {
    look()
    const isOther = shown.control !== last.control
    if (time - last.time < QUICK) return isOther || stateOf(last.control) !== last.state
    return isOther && !isExpected() && time - shown.since < TO_SEE
  }

  function press({ clientX: x, clientY: y, timeStamp: time, pointerType }: PointerEvent) {
    isHasty = false
    if (pointerType !== 'touch') return
    const isAgain = Math.hypot(x - last.x, y - last.y) < SAME_PLACE && time - last.time < TO_APPEAR
    isHasty = isAgain && isHastyAt(time)
    if (isHasty) {
      last.time = time
      return
    }
    const control = controlAt({ x, y })
    last = { x, y, time, control, state: stateOf(control) }
    shown = { control, since: time }
    clearInterval(looking)
    looking = setInterval(look, LOOK_EVERY)
  }

  /** The user has scrolled or typed since the last tap, so the next one isn't its repetition. */
  function forget() {
    last.time = -Infinity
  }

  /** A click whose `detail` is 0 comes from the keyboard or a label, not from a tap. */
  function stop(event: MouseEvent) {
    if (!isHasty || !event.detail) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  document.addEventListener('pointerdown', press, { capture: true, passive: true })
  document.addEventListener('pointercancel', forget, { capture: true, passive: true })
  document.addEventListener('keydown', forget, { capture: true, passive: true })
  document.addEventListener('click', stop, { capture: true })
}
