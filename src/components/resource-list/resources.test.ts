/*
 * Taps materials of different kinds and compares everything that this opened or showed. `tap`
 * gathers pushed pages, calls of the mocked openers and toasts in one list, so an expected list
 * with one entry also proves that nothing else happened. The mocks collect calls until they are
 * cleared, so a test that taps twice has to clear them in between if it wants the second result
 * alone.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { getAction, getOss } from '@/kernel_module/api/api'
import type { ResourceRecord } from '@/kernel_module/api/paths'
import { gotoActivity, openAttch, openPdf } from '@/kernel_module/api/public'
import { config } from '@/kernel_module/common/config'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { flag } from '@/kernel_module/utils/util'
import { bus } from '@/phone/bus'
import { showToast } from '@/phone/screen'
import { goResDetail } from './resources'

vi.mock('@/kernel_module/api/api')
vi.mock('@/kernel_module/api/public')
vi.mock('@/phone/screen')

const push = vi.fn()
/**
 * Turns a path back into its key in the routes, so that the expectations can name pages.
 */
const pages = new Map(Object.entries($mRoutesConfig).map(([key, path]) => [path, key]))

beforeEach(() => {
  vi.clearAllMocks()
  config.base_url = 'https://gateway'
  vi.mocked(getAction).mockResolvedValue({ urls: ['/1.png', '/2.png'] })
  // "P2" differs from the "P" of the tapped record, so a result shows which of the two it was
  // taken from.
  vi.mocked(getOss).mockResolvedValue({ list: [{ seq: 1, url: '/1.png' }], planclassesId: 'P2' })
})

/**
 * `goResDetail` returns nothing to wait for. The mocked requests resolve at once, and a timer runs
 * after the promise callbacks that follow from them.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

/** Everything that the tap opened or showed. */
async function tap(resource: Partial<ResourceRecord>, isQuiet = false) {
  const record = { id: 'R', resType: '', title: '讲义', classesId: 'C', planclassesId: 'P', ...resource }
  goResDetail(record, { scheduleId: 'S', push, isQuiet })
  await settle()
  const opened = push.mock.calls.map(([{ route, query }]) => ({ page: pages.get(route), ...query }))
  // Keeps the first argument of each call. The list is grouped by function, not by time.
  const handedOn = [openAttch, openPdf, gotoActivity].flatMap((open) =>
    vi.mocked(open).mock.calls.map(([what]) => what),
  )
  return [...opened, ...handedOn, ...vi.mocked(showToast).mock.calls.map(([{ title }]) => title)]
}

const lesson = { classesId: 'C', planclassesId: 'P' }

it.each<[Partial<ResourceRecord>, unknown]>([
  [{ resType: 'exam' }, { page: 'EXAM', id: 'R', scheduleId: 'S', ...lesson }],
  [{ resType: 'audio' }, { page: 'AUDIO', id: 'R', classesId: 'C' }],
  [
    { resType: 'web', url: 'h5/words?a=1' },
    { page: 'WEB_VIEW', title: '讲义', url: encodeURIComponent('https://gateway/h5/words?a=1') },
  ],
  [{ resType: 'attach' }, '/1.png'],
  [{ resType: 'ebook', url: '/book.pdf' }, '/book.pdf'],
  [{ resType: 'video' }, '建设中,敬请期待'],
  [
    { resType: 'video', activityId: 'A', isOnLine: flag(false), pushType: 2 },
    { id: 'A', isOnLine: flag(false), pushType: 2, ...lesson },
  ],
  [{ resType: 'exam', isNotBuyClass: flag(true) }, '本课程为体验课程，不能查看资源！'],
])('a tap on %j', async (resource, expected) => {
  expect(await tap(resource)).toEqual([expected])
})

const flags = { page: 'SYSTEM_GUIDElINES', hasCustom: 1, hasBrowse: 1, hasShare: 1, isLive: 1 }
const read = (text: string) => JSON.parse(decodeURIComponent(text))

it('opens a document with its pages, from both places that may list them', async () => {
  const [plain] = (await tap({ resType: 'doc' })) as { swiperList: string }[]
  expect({ ...plain, swiperList: read(plain.swiperList) }).toEqual({
    ...flags,
    customName: '讲义',
    swiperList: ['/1.png', '/2.png'],
  })

  // Otherwise `tap` would return the first document again at the head of its list.
  push.mockClear()
  // Here the pages and the `planclassesId` come from the answer of `getOss`, and the given name
  // replaces the title as `customName`.
  const [linked] = (await tap({ resType: 'doc', name: '讲义（可下载）', link: '/doc.o' })) as {
    swiperList: string
    docItem: string
  }[]
  expect({ ...linked, swiperList: read(linked.swiperList), docItem: read(linked.docItem) }).toEqual({
    ...flags,
    customName: '讲义（可下载）',
    swiperList: [{ seq: 1, url: '/1.png' }],
    docItem: { desc: '讲义', mailUrl: '/doc.o', resId: 'R', type: 0, planclassesId: 'P2' },
  })
})

it('shows a toast if an attachment has no file, except in a player', async () => {
  // Replaces the default answer for both taps; `beforeEach` sets it again for the next test.
  vi.mocked(getAction).mockResolvedValue({ urls: [] })
  expect(await tap({ resType: 'attach' })).toEqual(['找不到附件路径'])
  vi.mocked(showToast).mockClear()
  expect(await tap({ resType: 'attach' }, true)).toEqual([])
})

it('after two taps, opens only what was tapped last', async () => {
  // The promise's executor runs synchronously, so `answer` is assigned before it is called, which
  // the compiler can't see.
  let answer!: (files: unknown) => void
  // Only the first request hangs. The second tap gets the default answer and opens its page before
  // the first one is answered.
  vi.mocked(getAction).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)) as never)
  goResDetail({ id: '1', resType: 'doc', title: '慢' }, { scheduleId: 'S', push })
  await tap({ resType: 'doc', title: '快' })
  answer({ urls: ['/late.png'] })
  await settle()
  expect(push.mock.calls.map(([{ query }]) => query.customName)).toEqual(['快'])
})

it('a tap on a remark moves the running video there', () => {
  const moved = vi.fn()
  bus.on('timeUpdate', moved)
  goResDetail({ id: 'R', resType: 'knowRemark', timeTo: 750 }, { scheduleId: 'S' })
  // The bus isn't mocked and calls its listeners synchronously, so there is nothing to wait for.
  expect(moved).toHaveBeenCalledWith({ currentTime: 750 })
})
