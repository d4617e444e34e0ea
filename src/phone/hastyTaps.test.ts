// @vitest-environment happy-dom
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { ignoreHastyTaps } from './hastyTaps'

vi.useFakeTimers()
afterAll(() => void vi.useRealTimers())

/** What is under the finger: the test environment has no layout. */
let shown: HTMLElement
document.elementFromPoint = (x) => (x < 150 ? shown : other)
ignoreHastyTaps()

const heard: HTMLElement[] = []

function add(html: string): HTMLElement {
  document.body.insertAdjacentHTML('beforeend', html)
  const made = document.body.lastElementChild as HTMLElement
  made.addEventListener('click', () => heard.push(made))
  return made
}

const first = add('<button>立即兑换</button>')
const next = add('<button>确认兑换</button>')
const other = add('<button>取消</button>')
const video = add('<video></video>')
const back = add('<button><svg aria-label="返回"></svg></button>')
const backBelow = add('<button><svg aria-label="返回"></svg></button>')
const like = add('<button aria-pressed="false">赞</button>')
like.addEventListener('click', () => like.setAttribute('aria-pressed', String(heard.length % 2 === 1)))
const shelf = add('<button>加入书架</button>')
shelf.addEventListener('click', () => (shelf.textContent = heard.length % 2 ? '移出书架' : '加入书架'))

function tap({ x = 100, pointerType = 'touch' } = {}) {
  const place = { bubbles: true, clientX: x, clientY: 100 }
  const control = document.elementFromPoint(x, 100)!
  const press = new PointerEvent('pointerdown', { ...place, pointerType })
  Object.defineProperty(press, 'timeStamp', { value: performance.now() })
  control.dispatchEvent(press)
  control.dispatchEvent(new MouseEvent('click', { ...place, detail: 1 }))
}

beforeEach(() => {
  vi.advanceTimersByTime(20_000)
  heard.length = 0
})

test.each([
  {
    name: 'on a control that has just appeared',
    from: first,
    to: next,
    appears: 50,
    taps: 700,
    counts: false,
  },
  { name: 'on one that has appeared late', from: first, to: next, appears: 3000, taps: 3600, counts: false },
  { name: 'on one that the user has seen', from: first, to: next, appears: 50, taps: 1000, counts: true },
  { name: 'on the controls of a video', from: video, to: next, appears: 50, taps: 450, counts: true },
  { name: "on the next page's back button", from: back, to: backBelow, appears: 50, taps: 450, counts: true },
  { name: 'on the same button', from: first, to: first, appears: 50, taps: 120, counts: true },
  {
    name: 'on a toggle that the first one switched',
    from: like,
    to: like,
    appears: 50,
    taps: 120,
    counts: false,
  },
  { name: 'on a toggle, but no double tap', from: like, to: like, appears: 50, taps: 300, counts: true },
  {
    name: 'on a button whose text has changed',
    from: shelf,
    to: shelf,
    appears: 50,
    taps: 120,
    counts: false,
  },
])('a second tap $name counts: $counts', ({ from, to, appears, taps, counts }) => {
  shown = from
  tap()
  vi.advanceTimersByTime(appears)
  shown = to
  vi.advanceTimersByTime(taps - appears)
  tap()
  expect(heard).toEqual(counts ? [from, to] : [from])
  // Impatient taps don't prolong the wait.
  vi.advanceTimersByTime(600)
  tap()
  expect(heard.at(-1)).toBe(to)
  expect(heard).toHaveLength(counts ? 3 : 2)
})

test.each([
  { name: 'in another place', act: () => tap({ x: 200 }), hits: other },
  { name: 'with a mouse', act: () => tap({ pointerType: 'mouse' }), hits: next },
  {
    name: 'after scrolling',
    act() {
      document.dispatchEvent(new PointerEvent('pointercancel'))
      tap()
    },
    hits: next,
  },
  {
    name: 'after typing',
    act() {
      document.dispatchEvent(new KeyboardEvent('keydown'))
      tap()
    },
    hits: next,
  },
])('a tap $name counts at once', ({ act, hits }) => {
  shown = first
  tap()
  shown = next
  vi.advanceTimersByTime(150)
  act()
  expect(heard).toEqual([first, hits])
})
