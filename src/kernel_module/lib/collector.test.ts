// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { setStorage } from '@/phone/storage'
import { config } from '../common/config'
import { $sa } from './collector'

test('a tap is reported with the name or kind of the control, never with its text', () => {
  vi.useFakeTimers()
  const collector = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('unreachable'))
  config.saServerUrl = 'https://collector.test/sa'
  setStorage('agreement', '1')
  // `start` returns at once without a collector address, and `track` drops events without consent,
  // so both have to be set before this.
  $sa.start()
  document.body.innerHTML = `
    <button><b>林知夏 13800000001</b> 望江路 12 号</button>
    <a role="tab" aria-label="林知夏的聊天记录">聊天</a>
    <div data-name="commentLike"><button aria-label="赞林知夏">3</button></div>`
  // `div button` leaves out the first button. Its `b` is clicked instead, so the handler has to
  // find the control with `closest`.
  for (const part of document.querySelectorAll<HTMLElement>('b, a, div button')) part.click()
  vi.runAllTimers()

  // The batch also holds the launch and the page view. JSON drops a `route` or `name` that is
  // undefined.
  const reported = collector.mock.calls.flatMap(([, init]) => JSON.parse(String(init?.body)))
  const taps = reported.filter(({ event }) => event === 'tap').map(({ properties }) => properties)
  expect(taps).toEqual([
    { control: 'button' },
    { control: 'tab' },
    { control: 'button', name: 'commentLike' },
  ])
})
