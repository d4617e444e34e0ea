// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { ignoreHastyTaps } from './hastyTaps'
import { holdFocus } from './modalFocus'

// Installs the real document listeners once, then sends them pairs of pointerdown and click events
// to check which clicks still reach the buttons. A button's listener adds its name to `heard`, so
// an ignored tap leaves no entry. The listeners, the clock `now` and the last tap carry over from
// one test to the next, which is why the tests empty `heard` before they count.
ignoreHastyTaps()

const heard: string[] = []

function button(name: string): HTMLElement {
  const made = document.body.appendChild(document.createElement('button'))
  made.addEventListener('click', () => heard.push(name))
  return made
}

const first = button('first')
const other = button('other')
const like = button('like')
// Added after the listener that fills `heard`, so the count includes this tap: 1 gives "true",
// which differs from the state that `press` read before the click.
like.addEventListener('click', () => like.setAttribute('aria-pressed', String(heard.length % 2 === 1)))

const shelf = button('shelf')
shelf.addEventListener('click', () => (shelf.textContent = heard.length % 2 ? '移出书架' : '加入书架'))

let now = 0
// `noteOpening` reads this clock and `press` compares it with the taps' time stamps, so both must
// come from `now`.
vi.spyOn(performance, 'now').mockImplementation(() => now)

/**
 * The default of 1000 ms is longer than the waits of 250, 500 and 800 ms, so a plain tap isn't
 * hasty.
 */
function tap(control: HTMLElement, { after = 1000, x = 100, pointerType = 'touch' } = {}) {
  const place = { bubbles: true, clientX: x, clientY: 100 }
  const press = new PointerEvent('pointerdown', { ...place, pointerType })
  Object.defineProperty(press, 'timeStamp', { value: (now += after) })
  control.dispatchEvent(press)
  // The click must come second, because `stop` reads the reason that `press` has set. With a
  // `detail` of 0 it would pass as a keyboard click.
  control.dispatchEvent(new MouseEvent('click', { ...place, detail: 1 }))
}

test.each([
  { name: 'on another control that has taken its place', taps: [first, other], how: {}, counts: false },
  { name: 'on a toggle that the first one switched', taps: [like, like], how: {}, counts: false },
  { name: 'on a button whose text has changed', taps: [shelf, shelf], how: {}, counts: false },
  { name: 'on the same button', taps: [first, first], how: {}, counts: true },
  { name: 'after 300 ms', taps: [first, other], how: { after: 300 }, counts: true },
  { name: 'in another place', taps: [first, other], how: { x: 160 }, counts: true },
  { name: 'with a mouse', taps: [first, other], how: { pointerType: 'mouse' }, counts: true },
])('a quick second tap $name counts: $counts', ({ taps, how, counts }) => {
  heard.length = 0
  tap(taps[0])
  tap(taps[1], { after: 120, ...how })
  expect(heard).toHaveLength(counts ? 2 : 1)
  // The next tap counts again.
  tap(other)
  expect(heard.at(-1)).toBe('other')
})

test('where a layer has opened, another tap counts 0.5 s later; where one has closed, at once', () => {
  heard.length = 0
  tap(first)
  now += 200
  const close = holdFocus({ box: () => null })
  // Impatient taps don't prolong the wait.
  for (let taps = 0; taps < 4; taps++) tap(other, { after: 130 })
  // Counted from the first tap, the layer opens at 200 ms and the others come at 330, 460, 590 and
  // 720 ms. Only the last is 500 ms or more after the opening.
  expect(heard).toEqual(['first', 'other'])
  close()
  tap(first, { after: 300 })
  expect(heard.at(-1)).toBe('first')

  holdFocus({ box: () => null })()
  tap(other, { after: 300, x: 200 })
  expect(heard.at(-1)).toBe('other')
})

test('what slides in counts once it has arrived', () => {
  const row = button('row')
  const sheet = document.body.appendChild(document.createElement('div'))
  sheet.append(row)
  sheet.className = 'van-popup van-popup-slide-bottom-enter-active'
  // This lands 200 px from the next tap, so only the sliding sheet can be the reason for ignoring
  // that one.
  tap(first, { x: 300 })
  heard.length = 0
  tap(row, { after: 300 })
  sheet.className = 'van-popup'
  tap(row, { after: 100 })
  expect(heard).toEqual(['row'])
})

test("a button whose action can't be undone counts 0.8 s after it has appeared under the finger", () => {
  const final = button('final')
  const appear = () => {
    const shown = { animationName: 'no-undo', startTime: now }
    final.getAnimations = () => [shown as unknown as Animation]
  }
  tap(first)
  appear()
  heard.length = 0
  // Somebody taps again and again because nothing happens.
  for (let taps = 0; taps < 6; taps++) tap(final, { after: 150 })
  // The taps come 150 to 900 ms after the button has appeared: five are under 800 ms, and the
  // sixth counts.
  expect(heard).toEqual(['final'])

  // It has failed: trying again counts at once, and so does a tap that comes from elsewhere.
  appear()
  tap(final, { after: 300 })
  expect(heard).toHaveLength(2)
  tap(first, { x: 300 })
  appear()
  tap(final, { after: 300 })
  expect(heard.at(-1)).toBe('final')
})

test('a button that first leads on and then sends ignores the second of two taps', () => {
  const send = button('send')
  const show = (text: string) => {
    send.textContent = text
    const shown = { animationName: 'no-undo', startTime: now }
    send.getAnimations = () => [shown as unknown as Animation]
  }
  send.textContent = '下一步'
  tap(send)
  show('发送')
  heard.length = 0
  tap(send, { after: 400 })
  tap(send, { after: 500 })
  // The new text makes it another button for `press`: the tap at 400 ms is ignored, the one at 900
  // ms counts.
  expect(heard).toEqual(['send'])

  // It has failed: trying again counts at once, even if somebody has tapped the loading button.
  send.textContent = ''
  // Without a text, the button keeps the state of the last tap, so neither this tap nor the next
  // one finds it changed.
  tap(send, { after: 300 })
  show('发送')
  tap(send, { after: 300 })
  expect(heard).toHaveLength(3)
})
