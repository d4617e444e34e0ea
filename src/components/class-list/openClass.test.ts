/*
 * Checks where a tap on a class card leads, and how lesson counts become a progress percentage.
 * The API, the router and the screen are mocked, so `tap` can read the toasts and opened pages
 * from the mocks' calls and join them into one string for the table to compare. Before each test
 * those calls are cleared, and the store, the dialog's answer and the backend's answers are set up
 * anew.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { postAction } from '@/kernel_module/api/api'
import type { ClassCardRecord } from '@/kernel_module/api/paths'
import { config } from '@/kernel_module/common/config'
import { $goto } from '@/kernel_module/common/router'
import { $store } from '@/kernel_module/store'
import { Failure } from '@/kernel_module/tools/failure'
import { flag } from '@/kernel_module/utils/util'
import { showModal, showToast } from '@/phone/screen'
import { openClass } from './openClass'
import { processRate } from './processRate'

vi.mock('@/kernel_module/api/api')
vi.mock('@/kernel_module/common/router')
vi.mock('@/phone/screen')

beforeEach(() => {
  vi.clearAllMocks()
  setActivePinia(createPinia())
  $store.user.userInfo = { stuId: 'S' }
  vi.mocked(showModal).mockResolvedValue({ confirm: true, cancel: false })
  // The two kinds of address come in different shapes: the path with "Exam" answers with the bare
  // URL, the other with an object that holds it in `next_url`.
  vi.mocked(postAction).mockImplementation(
    async (path) =>
      (path.includes('Exam') ? 'https://bank.test/?a=1' : { next_url: 'https://outside.test' }) as never,
  )
})
// `config` is shared by all tests here, and a leftover `true` would make every later tap end
// early.
afterEach(() => void (config.checkStatus = false))

/** Everything that the tap caused, as one string. */
async function tap(item: ClassCardRecord) {
  const ordinary = vi.fn()
  // `item` is spread last, so a row can override these defaults. An empty result string means that
  // the tap caused nothing.
  await openClass({ classesId: 'C', planclassesId: 'P', className: '护理', ...item }, ordinary)
  const toast = vi.mocked(showToast).mock.calls.map(([{ title }]) => title)
  const opened = vi
    .mocked($goto)
    .mock.calls.map(([key, query]) => `${key} ${Object.values(query!).join(' ')}`)
  return [...toast, ...opened, ...ordinary.mock.calls.map(() => 'class')].join()
}

const BANK = `WEB_VIEW ${encodeURIComponent('https://bank.test/?a=1')} 护理`
const OUTSIDE = `WEB_VIEW ${encodeURIComponent('https://outside.test')} 护理`

// The rows also fix the order of the checks: an expired question bank with a `suitId` leads to the
// extension, and a `classesType` ends the tap even before expiry counts.
it.each<[ClassCardRecord, string]>([
  [{}, 'class'],
  [{ attrType: 0, isTrialClass: flag(true) }, 'class'],
  [{ attrType: '0' }, BANK],
  [{ attrType: '0', isTrialClass: flag(true) }, BANK],
  [{ attrType: 1 }, OUTSIDE],
  [{ attrType: '1', isTrialClass: flag(true) }, '该课程暂不支持体验'],
  [{ attrType: '7' }, ''],
  [{ status: '2' }, '该课程已过期'],
  [{ status: 2, attrType: '0', suitId: 5 }, 'COURSECODE P'],
  [{ classesType: '3', status: 2 }, ''],
])('a tap on %j leads to "%s"', async (item, outcome) => {
  expect(await tap(item)).toBe(outcome)
})

it("requests a class's address with the learner, class and plan class", async () => {
  await tap({ attrType: '0' })
  expect(vi.mocked(postAction).mock.calls[0][1]).toEqual({ classesId: 'C', planclassesId: 'P', stuId: 'S' })
})

it('opens nothing when the backend refuses, or in review mode', async () => {
  vi.mocked(postAction).mockRejectedValue(new Failure('refused', '暂无权限'))
  expect(await tap({ attrType: '1' })).toBe('')
  config.checkStatus = true
  expect(await tap({})).toBe('')
})

// 1 of 4 gives 2.5 tenths, which rounds up to 30; 12 of 10 is capped at 100, and a total of 0
// gives 0 instead of NaN.
it.each([
  [0, 10, 0],
  [1, 8, 10],
  [1, 4, 30],
  [2, 3, 70],
  [0, 0, 0],
  [12, 10, 100],
])('%i of %i lessons fill the bar to %i %%', (started, total, percent) => {
  expect(processRate(started, total)).toBe(percent)
})
