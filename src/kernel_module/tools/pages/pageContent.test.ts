// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { Failure } from '../failure'
import { usePageContent } from './pageContent'

// Both contents share one `ask`. The two queued rejections go to the first two calls, one for each
// content, and later calls return 5.
test('content that failed offline loads when the phone is online, once, even if an error notice retries it', async () => {
  const ask = vi.fn(async () => 5)
  const scope = effectScope()
  const [bare, noticed] = scope.run(() => [usePageContent(ask), usePageContent(ask)])!
  const offline = new Failure('unanswered')
  ask.mockRejectedValueOnce(offline).mockRejectedValueOnce(offline)
  await Promise.all([bare.refresh(), noticed.refresh()])
  expect([bare.failed.value, noticed.failed.value]).toMatchObject([{}, {}])

  window.addEventListener('online', () => void noticed.refresh(), { once: true })
  window.dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect([bare.data.value, noticed.data.value]).toEqual([5, 5]))
  // Two failures and one successful load for each content make 4; a fifth call would mean that
  // `noticed` was requested both by its notice and by the automatic retry.
  expect(ask).toHaveBeenCalledTimes(4)
  scope.stop()
})
