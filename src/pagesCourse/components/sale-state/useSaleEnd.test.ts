/*
 * Checks that `isOver` follows the record's `leftTime` when it is missing, empty, in the future or
 * just past.
 */
import { expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { PageContent } from '@/kernel_module/tools/pages/pageContent'
import { useSaleEnd } from './useSaleEnd'

type Sale = { leftTime?: number | string }

test.each([
  ['without an end', undefined, false],
  ['with an empty end', '', false],
  ['that ends tomorrow', Date.now() + 86_400_000, false],
  ['that ended a moment ago', String(Date.now() - 1), true],
])('a sale %s', async (_, leftTime, isPast) => {
  // Filled only after the composable runs: its watcher isn't immediate, so it reacts only to a
  // later change.
  const data = shallowRef<Sale>()
  const { isOver } = useSaleEnd({ data, refresh: vi.fn() } as unknown as PageContent<Sale>)
  data.value = { leftTime }
  await nextTick()
  expect(isOver.value).toBe(isPast)
})
