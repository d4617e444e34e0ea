// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { Failure } from '@/kernel_module/tools/failure'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { usePageList } from '@/kernel_module/tools/pages/pageList'
import LoadFailed from './load-failed.vue'

test('a tap on one notice retries everything that failed, once, and nothing else', async () => {
  const offline = new Failure('unanswered')
  // Only the first call fails, so a retry succeeds.
  const failing = () => vi.fn(async () => [{ id: 1 }]).mockRejectedValueOnce(offline)
  const asks = { tapped: failing(), figure: failing(), rows: failing(), fine: vi.fn(async () => 5) }
  // The loaders run outside a component here, so a scope owns their effects until `stop` ends
  // them.
  const scope = effectScope()
  const [tapped, ...others] = scope.run(() => [
    usePageContent(asks.tapped),
    usePageContent(asks.figure),
    usePageList(asks.rows),
    usePageContent(asks.fine),
  ])!
  // A failed load must not reject `refresh`, or the test would end here.
  await Promise.all([tapped, ...others].map((load) => load.refresh()))

  const notice = mount(LoadFailed, {
    props: { text: '加载失败', onRetry: tapped.refresh },
    global: { stubs: { EmptyList: { template: '<div><slot /></div>' } } },
  })
  // The notice knows only `tapped.refresh`; the retries of `figure` and `rows` must come from
  // elsewhere.
  await notice.get('button').trigger('click')
  await vi.waitFor(() => expect(asks.rows).toHaveBeenCalledTimes(2))
  // Two calls are the failed load and one retry, so `tapped` isn't retried twice. `fine` had
  // loaded and stays at one.
  expect(Object.values(asks).map((ask) => ask.mock.calls.length)).toEqual([2, 2, 2, 1])
  scope.stop()
})
