// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { PAGE } from '@/phone/pages'
import { createHooks } from '@/phone/pages/hooks'
import { useRepeated } from './useRepeated'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('polls while the page is visible, and never again after it closes during a request', async () => {
  const hooks = createHooks()
  let answer = () => {}
  // Each request stays open until `answer` is called, and a new one replaces `answer`.
  const ask = vi.fn(() => new Promise<object>((resolve) => (answer = () => resolve({}))))
  const page = mount(
    {
      setup() {
        const content = usePageContent(ask)
        useRepeated(content, () => 1000)
        void content.refresh()
      },
      render: () => null,
    },
    { global: { provide: { [PAGE as symbol]: { hooks } } } },
  )
  // Answers the open request, lets the watcher start its timer, then passes exactly the 1000 ms of
  // the wait. Returns the number of requests so far.
  const answered = async () => {
    answer()
    await flushPromises()
    vi.advanceTimersByTime(1000)
    return ask.mock.calls.length
  }

  expect(await answered()).toBe(2)
  // The second request is still open here. Its answer arrives while the page is hidden and must
  // not start a timer.
  hooks.run('hide')
  expect(await answered()).toBe(2)
  // Showing the page sends the third request at once; its answer leads to the fourth after the
  // wait.
  hooks.run('show')
  expect(await answered()).toBe(4)
  // The fourth request is open while the page closes, so its answer must not lead to a fifth.
  page.unmount()
  expect(await answered()).toBe(4)
})
