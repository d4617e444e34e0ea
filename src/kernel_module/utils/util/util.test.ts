/*
 * Checks the helpers of the util index and the calendar functions of `date.ts`, mostly with tables
 * of inputs and expected results. Many rows sit on both sides of a limit, such as 60 and 61
 * seconds or 102.3 and 102.4 kilobytes. The timing tests replace the clock, so they move time
 * forward themselves instead of waiting.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import * as util from '.'
import * as dates from './date'

describe('values', () => {
  // Only the container's own size counts: a list with one empty text and an object whose only
  // field is undefined are not empty. A Date has no keys either, but it isn't a plain object.
  it.each([
    [undefined, true],
    [null, true],
    ['', true],
    [[], true],
    [{}, true],
    ['a', false],
    [0, false],
    [false, false],
    [[''], false],
    [{ id: undefined }, false],
    [new Date(), false],
  ])('validatenull(%j) is %s', (value, empty) => expect(util.validatenull(value)).toBe(empty))

  it.each([
    ['{}', true],
    ['[1]', true],
    ['null', false],
    ['1', false],
    ['"text"', false],
    ['{broken', false],
  ])('isJson(%s) is %s', (text, expected) => expect(util.isJson(text)).toBe(expected))

  // A shared `records` array would carry the first list's items into the next list.
  it('returns a new paging object each time', () => {
    util.buildPageParam().records.push('first list')
    expect(util.buildPageParam()).toEqual({ current: 1, size: 10, total: 0, records: [] })
  })

  it('creates identifiers in the form of a version-4 UUID', () => {
    expect(util.wxuuid()).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/)
  })
})

describe('dates', () => {
  // The offset is fixed, so the expected texts don't depend on the time zone of the machine that
  // runs the tests.
  const date = new Date('2024-03-05T09:07:03+08:00')

  // The calls run while the tests are collected, so one that throws stops the collection instead
  // of failing its row. An empty separator falls back to "-".
  it.each([
    [util.formatTime(date), '2024-03-05 09:07:03'],
    [util.formatDate(date), '2024-03'],
    [util.formatDay(date, ''), '2024-03-05'],
    [util.formatDay('2024.3.5', '.'), '2024.03.05'],
    [util.formatDayTime('2024-03-05 09:07:03', '/'), '2024/03/05 09:07'],
    [util.formatMonth(date.getTime()), '03-05 09:07'],
    [util.formatChar(date), '2024年03月05日'],
    [util.formatBy('2024-03-05T09:07', 'YYYY年M月D日 H:mm'), '2024年3月5日 9:07'],
    [util.formatTime(undefined), ''],
    [util.formatTime('soon'), ''],
    [dates.getBeforeDate('2024-03-01', 1), '2024-02-29'],
    [dates.getBeforeDate('2024-12-31', -1), '2025-01-01'],
    [dates.getWeek('2024-03-05'), '周二'],
  ])('returns %s', (written, expected) => expect(written).toBe(expected))

  // 2024 is a leap year, so 28 February to 1 March is two days. A range that ends before it starts
  // is empty.
  it('calculates in calendar days', () => {
    expect(dates.getAllDate('2024-2-28', '2024-03-01')).toEqual(['2024-02-28', '2024-02-29', '2024-03-01'])
    expect(dates.getAllDate('2024-03-01', '2024-02-28')).toEqual([])
    expect(dates.datedifference('2024-03-01', '2024-02-28')).toBe(2)
    expect([dates.getLastDay(2024, 2), dates.getLastDay(2023, 2), dates.getLastDay(2024, 12)]).toEqual([
      29, 28, 31,
    ])
  })
})

describe('texts', () => {
  // 3600 s gives 60 min and 0 s, and 60 min isn't carried on. 7200 s gives 120 min, which becomes
  // 2 h; zero minutes are left out, but seconds are always shown.
  it.each([
    [59, undefined, '59秒'],
    [60, undefined, '60秒'],
    [61, undefined, '1分1秒'],
    [3600, undefined, '60分0秒'],
    ['3661.9', undefined, '1小时1分1秒'],
    [7200, undefined, '2小时0秒'],
    [3725, ':', '1:2:5'],
  ])('formatSeconds(%s, %s) is %s', (seconds, unit, text) =>
    expect(util.formatSeconds(seconds, unit)).toBe(text),
  )

  it.each([
    [0, '0KB'],
    [102.3, '102.30KB'],
    [102.4, '0.10MB'],
    [2048, '2MB'],
    [104857.6, '0.10GB'],
  ])('convertFileSize(%s) is %s', (size, text) => expect(util.convertFileSize(size)).toBe(text))

  // 4.35 * 100 is 434.99999999999994, so cutting the number instead of its text would give 4.34.
  it.each([
    [4.35, 2, '4.35'],
    [1234567.891, 2, '1,234,567.89'],
    [1.5, 2, '1.5'],
    [1234.5678, 0, '1,234'],
  ])('formatNum(%s, %s) is %s', (value, digits, text) => expect(util.formatNum(value, digits)).toBe(text))

  it('fills the first placeholder of a path with an encoded id', () => {
    expect(util.replaceId('/job/{id}/reply/{replyId}', '../$&?a=1')).toBe(
      '/job/..%2F%24%26%3Fa%3D1/reply/{replyId}',
    )
  })

  // "(" throws when it is compiled and is skipped, but the later patterns still apply. Each mask
  // is as long as its match.
  it('masks matches and skips invalid patterns', () => {
    expect(util.replaceRegExp('加微信 wx123 领红包', ['(', 'wx\\d+', '红包'])).toBe('加微信 ***** 领**')
  })

  // The query starts at the first "?", even inside the hash. The last of two equal names wins.
  it("reads a link's query without decoding it", () => {
    const fields = util.urlParamHash('https://h5.host/1001#/lesson?id=5&name=&title=%E8%AF%BE&share&id=6')
    expect(fields).toEqual({ id: '6', name: '', title: '%E8%AF%BE', share: undefined })
  })
})

describe('timing', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  // The scope stands in for a component. Stopping it clears the timer that `call(3)` started.
  it('debounces to the last call, and stops with its component', () => {
    const action = vi.fn()
    const scope = effectScope()
    const call = scope.run(() => util.debounce(action, 100))!
    call(1)
    call(2)
    vi.advanceTimersByTime(100)
    expect(action.mock.calls).toEqual([[2]])
    call(3)
    scope.stop()
    vi.advanceTimersByTime(100)
    expect(action).toHaveBeenCalledTimes(1)
  })

  // Call 1 runs at once, and 3 replaces the waiting 2. At 100 ms 3 runs and opens a new interval,
  // so 4 has to wait until 200 ms.
  it('throttles without losing the last call', () => {
    const action = vi.fn()
    const call = util.throttle(action, 100)
    for (const at of [1, 2, 3]) call(at)
    expect(action.mock.calls).toEqual([[1]])
    vi.advanceTimersByTime(100)
    call(4)
    expect(action.mock.calls).toEqual([[1], [3]])
    vi.advanceTimersByTime(1000)
    expect(action.mock.calls).toEqual([[1], [3], [4]])
  })
})

// The title has characters with a meaning in URLs. The second case is unencoded JSON, and the
// third decodes to `{"cut`, which doesn't parse.
it('passes an object to the next page unchanged, and ignores a broken one', () => {
  const lesson = { scheduleName: '100%掌握&A#1', scheduleId: '7' }
  expect(util.unpack(util.pack(lesson))).toEqual(lesson)
  expect(util.unpack(JSON.stringify(lesson))).toEqual(lesson)
  expect(util.unpack('%7B"cut')).toBeUndefined()
})
