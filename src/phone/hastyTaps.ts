/** A tap sooner than this (ms) after the last one can't be meant for a control that has just appeared there. */
const TO_SEE = 250
/** After a page or layer has opened, a tap in the place of the last one counts only this much later (ms). */
const TO_NOTICE = 500
/** The same for buttons whose action can't be undone: they count only this long (ms) after they have appeared. */
const TO_READ = 800
/** How far apart (px) two taps in the same place may land. */
const SAME_PLACE = 24

const CONTROLS =
  'button, a, label, input, textarea, [role="button"], [role="tab"], [role="checkbox"], [role="switch"]'
const STATES = ['aria-pressed', 'aria-checked', 'aria-expanded', 'aria-label']
const controlAt = (target: EventTarget | null) =>
  target instanceof Element ? (target.closest(CONTROLS) ?? target) : target

/** Whether it's on a sheet or drawer that is still opening. */
const isSliding = (target: EventTarget | null) =>
  target instanceof Element && !!target.closest('.van-popup[class*="-slide-"][class*="-enter-active"]')

/** The state of a toggle. Some buttons show it only by their text, but a number may count the taps. */
const stateOf = (control: EventTarget | null) =>
  control instanceof Element && control.matches(CONTROLS)
    ? [...STATES.map((name) => control.getAttribute(name)), control.textContent].join('').replace(/\d+/g, '')
    : ''

/**
 * Buttons of the class `no-undo` have an animation of this name, which starts when they appear. If CSS made them ignore
 * touches meanwhile, the browser would pass a tap to what is below or beside them.
 */
function isNew(control: EventTarget | null, time: number): boolean {
  const animations = control instanceof Element ? control.getAnimations() : []
  const since = animations.find((animation) => (animation as CSSAnimation).animationName === 'no-undo')
  return !!since && time - Number(since.startTime ?? time) < TO_READ
}

let openedAt = -Infinity

/** Call this when a page or layer opens. */
export function noteOpening(): void {
  openedAt = performance.now()
}

interface Tap {
  x: number
  y: number
  time: number
  control: EventTarget | null
  /** before the tap */
  state: string
}

/**
 * Ignores taps that can't be meant for what they hit, and logs them with `console.debug`:
 *
 * - on a sheet that is still sliding in
 * - in the place of the last tap, if a page, sheet or dialog has just opened there, or if they would undo a toggle such as a
 *   like. Buttons whose action can't be undone ignore these for longer, because people tap again when nothing seems to happen.
 */
export function ignoreHastyTaps(): void {
  let last: Tap = { x: 0, y: 0, time: -TO_SEE, control: null, state: '' }
  /** Why the current tap is ignored, if it is. */
  let reason = ''

  function press({ clientX: x, clientY: y, timeStamp: time, target, pointerType }: PointerEvent) {
    reason = ''
    if (pointerType !== 'touch') return
    const control = controlAt(target)
    // A loading button may have no text.
    const state = stateOf(control) || (control === last.control ? last.state : '')
    const isOther = control !== last.control || state !== last.state
    const isNear = Math.hypot(x - last.x, y - last.y) < SAME_PLACE
    const isUnseen = isNear && openedAt > last.time && time - openedAt < TO_NOTICE
    const isDouble = isNear && isOther && time - last.time < TO_SEE
    const tooEarly =
      (isSliding(target) && 'its sheet is still opening') ||
      (isUnseen && 'a page or layer has just opened') ||
      (isNear && isOther && isNew(control, time) && "it has just appeared, and can't be undone")
    reason = tooEarly || (isDouble ? 'it has changed or appeared since the last tap' : '')
    // Impatient taps don't prolong the wait.
    if (tooEarly) return
    last = { ...(isDouble ? last : { control, state }), x, y, time }
  }

  /** A click whose `detail` is 0 comes from the keyboard or a label, not from a tap. */
  function stop(event: MouseEvent) {
    if (!reason || !event.detail) return
    // Log a text: the console would keep the element, and with it a closed page, in memory.
    const control = controlAt(event.target)
    console.debug(
      `Tap ignored, ${reason}:`,
      control instanceof Element ? control.outerHTML.slice(0, 200) : control,
    )
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  document.addEventListener('pointerdown', press, { capture: true, passive: true })
  document.addEventListener('click', stop, { capture: true })
}
