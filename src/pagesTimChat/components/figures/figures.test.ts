// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { FigureRow } from '@/kernel_module/api/paths'
import { usePageList } from '@/kernel_module/tools/pages/pageList'
import { flag } from '@/kernel_module/utils/util'
import { byLesson, keyOfRow, rateText, scoreText } from './figures'
import RateList from './rate-list.vue'

// toFixed keeps two decimals, while Number drops trailing zeros: 0.285 gives 28.50% on a card and
// 28.5% in a row. A missing fraction counts as 0.
test.each([
  [0.57, '57.00%', '57%'],
  [0.285, '28.50%', '28.5%'],
  [1, '100.00%', '100%'],
  [undefined, '0.00%', '0%'],
])('%s shows as %s on a card and as %s in a row', (fraction, onCard, inRow) => {
  expect([rateText(fraction), scoreText(fraction)]).toEqual([onCard, inRow])
})

test("students without an id aren't taken for the same one", async () => {
  // Neither row has a stuId, so keyOfRow returns undefined for both, although they share
  // scheduleId 1. With a size of 1 and a total of 2, the second student comes with loadMore.
  const load = async ({ current }: { current: number }) => ({
    records: [{ scheduleId: '1', stuName: `学员${current}` }],
    total: 2,
  })
  const list = usePageList(load, { size: 1, rowKey: keyOfRow })
  await list.refresh()
  await list.loadMore()
  expect(list.records.value.map(({ stuName }) => stuName)).toEqual(['学员1', '学员2'])
})

test.each([
  ['finish', ['35/45 分钟', '已完成']],
  ['right', ['60分', '80分']],
] as const)(
  'an unfolded row of "%s" shows the value of its kind, even if others are filled',
  async (kind, values) => {
    // Each entry fills value, score and states, so a wrong choice of field shows up. For "finish",
    // the entry with a maxValue of 0 has no minutes to show and falls back to the word for its
    // state.
    const subList = [
      { title: '听课时长', value: 35, maxValue: 45, score: 60, states: flag(false) },
      { title: '随堂十题', value: 0, maxValue: 0, score: 80, states: flag(true) },
    ]
    const list = usePageList<FigureRow>(async () => [{ stuId: '1', scheduleId: '1', subList }])
    await list.refresh()
    const page = mount(RateList, { props: { title: '学员明细', columns: byLesson[kind].columns, list } })
    // The values are read only after this click has unfolded the row.
    await page.get('button').trigger('click')
    expect(page.findAll('dd').map((value) => value.text())).toEqual(values)
  },
)
