// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { getAction } from '@/kernel_module/api/api'
import { Failure } from '@/kernel_module/tools/failure'
import { useFigures } from './useFigures'

vi.mock('@/kernel_module/api/api')

test('a card whose figures failed to load requests them once more when the phone is back online', async () => {
  const report = { rate: 80 }
  // Only an `unanswered` failure takes the card's id out of `asked`, so that coming online can
  // request it again. With another kind the second call would never happen.
  vi.mocked(getAction).mockRejectedValueOnce(new Failure('unanswered')).mockResolvedValue(report)
  const figuresOf = effectScope().run(useFigures)!
  const card = { id: '1', MsgContent: { Data: 'Report', linkUrl: '/page?scheduleId=L' } }
  figuresOf(card)
  await flushPromises()
  dispatchEvent(new Event('online'))
  await flushPromises()
  // The card is still in `missed`, but its id is back in `asked`, so this event adds no third
  // call.
  dispatchEvent(new Event('online'))
  expect([figuresOf(card), vi.mocked(getAction).mock.calls.length]).toEqual([{ report }, 2])
})
