/** A tap sooner than this (ms) after the last one can't be meant for a control that has just appeared there. */
const TO_SEE = 250
/** The same for buttons whose action can't be undone: they count only this long (ms) after they have appeared. */
const TO_READ = 800
/** How far apart (px) two taps in the same place may land. */
const SAME_PLACE = 24

const CONTROLS =
  'button, a, label, input, textarea, [role="button"], [role="tab"], [role="checkbox"], [role="switch"]'
const STATES = ['aria-pressed', 'aria-checked', 'aria-expanded', 'aria-label']
const controlAt = (target: EventTarget | null) =>
  target instanceof Element ? (target.closest(CONTROLS) ?? target) : target

/** The state of a toggle. Some buttons show it only by their text, but a number may count the taps. */
const stateOf = (control: EventTarget | null) =>
  control instanceof Element && control.matches(CONTROLS)
    ? [...STATES.map((name) => control.getAttribute(name)), control.textContent].join().replace(/\d+/g, '')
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

interface Tap {
  x: number
  y: number
  time: number
  control: EventTarget | null
  /** before the tap */
  state: string
}

/**
 * Ignores the second tap of a quick double tap if another page, sheet or dialog has appeared under the finger since the
 * first, or if it would undo a toggle such as a like. Buttons whose action can't be undone ignore a tap in the place of the
 * last one for longer, because people tap again when nothing seems to happen.
 */
export function ignoreHastyTaps(): void {
  let last: Tap = { x: 0, y: 0, time: -TO_SEE, control: null, state: '' }
  let isHasty = false

  function press({ clientX: x, clientY: y, timeStamp: time, target, pointerType }: PointerEvent) {
    const control = controlAt(target)
    const state = stateOf(control)
    const isNear = Math.hypot(x - last.x, y - last.y) < SAME_PLACE
    const isOther = control !== last.control
    const isUnread = isNear && isOther && isNew(control, time)
    const isDouble = isNear && time - last.time < TO_SEE && (isOther || state !== last.state)
    isHasty = pointerType === 'touch' && (isUnread || isDouble)
    // Impatient taps don't prolong the wait.
    if (isHasty && isUnread) return
    last = { ...(isHasty ? last : { control, state }), x, y, time }
  }

  /** A click whose `detail` is 0 comes from the keyboard or a label, not from a tap. */
  function stop(event: MouseEvent) {
    if (!isHasty || !event.detail) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  document.addEventListener('pointerdown', press, { capture: true, passive: true })
  document.addEventListener('click', stop, { capture: true })
}
