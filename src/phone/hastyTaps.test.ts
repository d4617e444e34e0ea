// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { ignoreHastyTaps } from './hastyTaps'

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
like.addEventListener('click', () => like.setAttribute('aria-pressed', String(heard.length % 2 === 1)))

const shelf = button('shelf')
shelf.addEventListener('click', () => (shelf.textContent = heard.length % 2 ? '移出书架' : '加入书架'))

let now = 0
function tap(control: HTMLElement, { after = 1000, x = 100, pointerType = 'touch' } = {}) {
  const place = { bubbles: true, clientX: x, clientY: 100 }
  const press = new PointerEvent('pointerdown', { ...place, pointerType })
  Object.defineProperty(press, 'timeStamp', { value: (now += after) })
  control.dispatchEvent(press)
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
