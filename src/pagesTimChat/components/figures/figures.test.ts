import { expect, test } from 'vitest'
import { usePageList } from '@/kernel_module/tools/pages/pageList'
import { keyOfRow, rateText, scoreText } from './figures'

test.each([
  [0.57, '57.00%', '57%'],
  [0.285, '28.50%', '28.5%'],
  [1, '100.00%', '100%'],
  [undefined, '0.00%', '0%'],
])('%s shows as %s on a card and as %s in a row', (fraction, onCard, inRow) => {
  expect([rateText(fraction), scoreText(fraction)]).toEqual([onCard, inRow])
})

test("students without an id aren't taken for the same one", async () => {
  const load = async ({ current }: { current: number }) => ({
    records: [{ scheduleId: '1', stuName: `学员${current}` }],
    total: 2,
  })
  const list = usePageList(load, { size: 1, rowKey: keyOfRow })
  await list.refresh()
  await list.loadMore()
  expect(list.records.value.map(({ stuName }) => stuName)).toEqual(['学员1', '学员2'])
})
