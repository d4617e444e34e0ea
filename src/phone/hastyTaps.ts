/** Nobody can have seen and meant what came under their finger less than this (ms) after the last tap there. */
const TO_SEE = 250
/** A finger that taps twice hits the same place as well as it can (px). */
const SAME_PLACE = 16

const CONTROLS =
  'button, a, label, input, textarea, [role="button"], [role="tab"], [role="checkbox"], [role="switch"]'
const STATES = ['aria-pressed', 'aria-checked', 'aria-expanded', 'aria-label']
const controlAt = (target: EventTarget | null) =>
  target instanceof Element ? (target.closest(CONTROLS) ?? target) : target

/** Whether something is liked, ticked or unfolded; some buttons say by their name what the next tap does. */
const stateOf = (control: EventTarget | null) =>
  control instanceof Element && control.matches(CONTROLS)
    ? [...STATES.map((name) => control.getAttribute(name)), control.textContent].join()
    : ''

interface Tap {
  x: number
  y: number
  time: number
  control: EventTarget | null
  /** before the tap */
  state: string
}

/**
 * The second tap of a hasty finger is meant for what the first one has hit. Where a page, a sheet or a question has taken
 * its place meanwhile, it comes to nothing; nor does it take back a like.
 */
export function ignoreHastyTaps(): void {
  let last: Tap = { x: 0, y: 0, time: -TO_SEE, control: null, state: '' }
  let isHasty = false

  function press({ clientX: x, clientY: y, timeStamp: time, target, pointerType }: PointerEvent) {
    const control = controlAt(target)
    const state = stateOf(control)
    const isAgain = Math.hypot(x - last.x, y - last.y) < SAME_PLACE && time - last.time < TO_SEE
    const isOther = control !== last.control || state !== last.state
    isHasty = pointerType === 'touch' && isAgain && isOther
    last = { ...(isHasty ? last : { control, state }), x, y, time }
  }

  /** A key presses nothing, and a label passes its tap on. */
  function stop(event: MouseEvent) {
    if (!isHasty || !event.detail) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  document.addEventListener('pointerdown', press, { capture: true, passive: true })
  document.addEventListener('click', stop, { capture: true })
}
