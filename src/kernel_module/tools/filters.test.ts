// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { config } from '@/kernel_module/common/config'
import { provideSession, type Session } from './calls/session'
import * as filters from './filters'

const SECOND = 1000
const HOUR = 3600 * SECOND
const DAY = 24 * HOUR
/** a fixed time zone, so that the test passes anywhere */
const now = new Date('2024-03-05T09:07:03+08:00').getTime()

describe('times', () => {
  // The clock stands still at `now`, so the cases one second either side of a limit can't drift.
  beforeAll(() => void vi.useFakeTimers({ now }))
  afterAll(() => void vi.useRealTimers())

  // Units round down: an hour less one second is 3599 s, or 59 minutes, and 365 days are 12 months
  // of 30 days. A future time gives negative seconds and so counts as below three minutes. The
  // texts name no zone; "3小时前" for 06:00 requires reading them as +08:00.
  it.each([
    [now - 179 * SECOND, '刚刚'],
    [now - 180 * SECOND, '3分钟前'],
    [now - HOUR + SECOND, '59分钟前'],
    [now - HOUR, '1小时前'],
    [now - 30 * DAY + SECOND, '29天前'],
    [now - 365 * DAY, '12个月前'],
    [now + 10 * 60 * SECOND, '刚刚'],
    ['2024-03-05 06:00:00', '3小时前'],
    ['2024.03.04 09:00:00', '1天前'],
    ['2024-03-05T06:00:00', '3小时前'],
    ['', ''],
    ['soon', ''],
  ])('ago(%s) is %s', (value, text) => expect(filters.ago(value)).toBe(text))

  // 45 days are beyond the 30-day month, where `distance` returns '' and the date takes over.
  it.each([
    [now + 10 * 60 * SECOND, '10分钟后'],
    [now - HOUR, '刚刚'],
    [now + 45 * DAY, '04-19 09:07'],
    [undefined, ''],
  ])('inFuture(%s) is %s', (value, text) => expect(filters.inFuture(value)).toBe(text))

  // `formateDate` keeps only the day, so hh:mm gives 00:00 whatever the time was. Without a space
  // and a time after the day, the text doesn't match and comes back as it was.
  it.each([
    [filters.dateString(now, 'MMDD HH:mm'), '03-05 09:07'],
    [filters.dateString('2024-03-05 09:07:03'), '2024-03-05 09:07:03'],
    [filters.dateString(null, 'YYYY-MM-DD'), ''],
    [filters.formateDate('2024-3-5 09:07:03', 'yyyy-MM-dd hh:mm'), '2024-03-05 00:00'],
    [filters.formateDate('2024-03-05 09:07:03', 'yy年M月d日'), '24年3月5日'],
    [filters.formateDate('2024-03-05', 'yyyy'), '2024-03-05'],
  ])('formats %s', (written, expected) => expect(written).toBe(expected))
})

// Zero and non-numbers skip the formatting, so `toFixed(0, 1)` still has two decimals. `toInt`
// cuts towards zero: -3.9 gives -3, not -4.
it.each([
  [filters.toFixed(0.125), '0.13'],
  [filters.toFixed(2.5, 0), '3'],
  [filters.toFixed(0, 1), '0.00'],
  [filters.toFixed('free'), '0.00'],
  [filters.toPercentage(0.5), '0.50'],
  [filters.toPercentage(0), ''],
  [filters.toInt(-3.9), -3],
  [filters.toInt(''), 0],
  [filters.endOfStr('1234567890'), '567890'],
  [filters.endOfStr('1234'), '1234'],
  [filters.endOfStr(undefined), ''],
])('formats the number or text %s', (written, expected) => expect(written).toBe(expected))

describe('picture addresses', () => {
  // The filters read `config` on each call, so changing the shared object is enough. Nothing
  // restores it: the table at the end of this block leaves its last hosts behind.
  beforeAll(
    () => void Object.assign(config, { ossRESSrc: 'https://oss.host', obsStaticSrc: 'https://obs.host' }),
  )

  const picture = 'https://oss.host/a.jpg'
  const asked = 'https://obs.host/a.jpg?x-image-process=image'

  it('ask the image service for a size, quality or scale', () => {
    expect(filters.toCompress(picture, 68, 68)).toBe(`${asked}/resize,w_68,h_68/quality,Q_80`)
    expect(filters.toCompress(picture, 0, 400, 60)).toBe(`${asked}/resize,h_400/quality,Q_60`)
    expect(filters.toSize(picture, 560)).toBe(`${asked}/resize,w_560`)
    expect(filters.toJPGQuality(picture)).toBe(`${asked}/quality,Q_80`)
    // 0.29 * 100 is slightly below 29 in floating point; cutting instead of rounding would give
    // p_28.
    expect(filters.toScale(picture, 0.29)).toBe(`${asked}/resize,p_29`)
    expect(filters.toSize('https://other.host/a.jpg?v=2', 10)).toBe(
      'https://other.host/a.jpg?v=2&x-image-process=image/resize,w_10',
    )
    expect(filters.toSize('')).toBeUndefined()
  })

  // The leading tag selects the HTML branch. The same address also stands in plain text and in
  // `data-src`, and both must survive: the pattern needs an img tag and white space before `src`.
  it('are rewritten inside HTML, where nothing else changes', () => {
    const html = (a: string, b: string) =>
      `<p>src="${picture}" <img alt="a" src="${a}"><img data-src='${picture}' src='${b}' width="9"/></p>`
    expect(filters.toSize(html(picture, '/b.png'), 300)).toBe(
      html(`${asked}/resize,w_300`, '/b.png?x-image-process=image/resize,w_300'),
    )
  })

  // In the first row the address is already in the bucket, and swapping the host again would give
  // /obs/obs/a.jpg. In the third, the bucket's host is a prefix of the static one, so the address
  // starts with it too but still has to be swapped.
  it.each([
    ['https://host', 'https://host/obs', 'https://host/obs/a.jpg', 'https://host/obs/a.jpg'],
    ['https://host', 'https://host/obs', 'https://host/a.jpg', 'https://host/obs/a.jpg'],
    ['https://host/oss', 'https://host', 'https://host/oss/a.jpg', 'https://host/a.jpg'],
  ])(
    'with the static host %s and the bucket %s, %s loads from the bucket',
    (ossRESSrc, obsStaticSrc, address, copy) => {
      Object.assign(config, { ossRESSrc, obsStaticSrc })
      expect(filters.toScale(address)).toBe(`${copy}?x-image-process=image`)
    },
  )
})

describe('dict', () => {
  // The filters module creates its dictionary holder once, and nothing here replaces it, so the
  // tests use different types, "courseType" and "level".
  beforeEach(() => {
    localStorage.clear()
    provideSession({ userInfo: {} } as Session)
  })

  it('shows the label once the dictionary has loaded, and requests it once', async () => {
    const load = vi.fn(async () => ({ '1': '直播课' }))
    // Both calls happen in one render, before anything has loaded, so they have to share one
    // request. Code 2 has no label and stays empty.
    const page = mount(
      { template: `{{ $filters.dict(1, 'courseType') }}|{{ $filters.dict('2', 'courseType') }}` },
      { global: { plugins: [[filters.installFilters, load]] } },
    )
    expect(page.text()).toBe('|')
    await flushPromises()
    expect(page.text()).toBe('直播课|')
    expect(load.mock.calls).toEqual([['courseType']])
  })

  it('requests the dictionary again after a failure', async () => {
    const load = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ a: '甲' })
    const read = { render: () => filters.dict('a', 'level') }
    // The failed load triggers no new render, so this page doesn't ask again by itself.
    mount(read, { global: { plugins: [[filters.installFilters, load]] } })
    await flushPromises()
    // Needs no plugin: `installFilters` has set the loader for the whole module, so this mount
    // calls the same `load`, which now succeeds.
    const second = mount(read)
    await flushPromises()
    expect(second.text()).toBe('甲')
  })
})
