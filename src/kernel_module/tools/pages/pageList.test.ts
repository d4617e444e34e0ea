/*
 * Checks when a `usePageList` list ends, which rows it shows and which pages it requests while
 * responses come late, out of order or not at all. Where the order matters, the test settles each
 * request by hand through `slowService`; the other tests use backends that answer at once. Most
 * results are compared as the row ids joined into one string, so a gap, a double or a wrong order
 * shows in a single value.
 */
import { flushPromises } from '@vue/test-utils'
import { effectScope } from 'vue'
import { describe, expect, test, vi } from 'vitest'
import { Failure } from '../failure'
import { usePageList, type PageList, type PageRequest } from './pageList'

interface Row {
  id: string
}

type Answer = { records: Row[]; total?: number }

const rows = (...ids: string[]): Row[] => ids.map((id) => ({ id }))

/** A backend that responds when the test says so, in any order. */
function slowService() {
  // Indexed by the order of the requests, not by page number: after a reload, `asked[2]` may be
  // page 1 again. The list calls `fetchPage` synchronously, so an entry exists as soon as
  // `refresh` or `loadMore` returns.
  const asked: {
    page: number
    answer: (answer: Answer) => Promise<unknown>
    fail: () => Promise<unknown>
  }[] = []
  const fetchPage = ({ current }: PageRequest) =>
    new Promise<Answer>((resolve, reject) => {
      asked.push({
        page: current,
        // Flushing the promises lets the list process the response before the test goes on, so
        // callers can check the rows right after awaiting this.
        answer: (answer) => (resolve(answer), flushPromises()),
        fail: () => (reject(new Failure('unanswered')), flushPromises()),
      })
    })
  return { asked, fetchPage, pages: () => asked.map(({ page }) => page) }
}

const shown = (list: PageList<Row>) => list.records.value.map(({ id }) => id).join('')

describe('the end of the list', () => {
  // The page size is 2 in every case, and `pages[0]` answers page 1. With a total, a page counts
  // in full even if rows are left out: one row of 4 gives 1 × 2 < 4, so page 2 is requested; then
  // 2 × 2 reaches 4 and the list ends with three rows.
  const cases: { name: string; pages: Answer[]; shown: string; asked: number }[] = [
    { name: 'no total: a short page', pages: [{ records: rows('a') }], shown: 'a', asked: 1 },
    {
      name: 'a short page, if the total says that there is more',
      pages: [
        { records: rows('a'), total: 4 },
        { records: rows('b', 'c'), total: 4 },
      ],
      shown: 'abc',
      asked: 2,
    },
    {
      name: 'a total that is too high: an empty page',
      pages: [
        { records: rows('a'), total: 9 },
        { records: [], total: 9 },
      ],
      shown: 'a',
      asked: 2,
    },
    { name: 'the total is reached', pages: [{ records: rows('a', 'b'), total: 2 }], shown: 'ab', asked: 1 },
    {
      name: 'no total: an empty page',
      pages: [{ records: rows('a', 'b') }, { records: [] }],
      shown: 'ab',
      asked: 2,
    },
    {
      name: 'a total of 0 beside rows is no total',
      pages: [
        { records: rows('a', 'b'), total: 0 },
        { records: rows('c'), total: 0 },
      ],
      shown: 'abc',
      asked: 2,
    },
    {
      name: 'a row that moved to the next page shows once',
      pages: [
        { records: rows('a', 'b'), total: 4 },
        { records: rows('b', 'c'), total: 4 },
      ],
      shown: 'abc',
      asked: 2,
    },
  ]
  test.each(cases)('$name', async ({ pages, shown: expected, asked }) => {
    const queries: PageRequest[] = []
    const list = usePageList<Row>(
      async (at) => {
        queries.push(at)
        return pages[at.current - 1]
      },
      { size: 2 },
    )
    await list.refresh()
    // More calls than any case needs: once the status is `noMore`, `loadMore` must return without
    // a request, or `queries` would be too long.
    for (let more = 0; more < 4; more++) await list.loadMore()
    expect(shown(list)).toBe(expected)
    expect(list.status.value).toBe('noMore')
    expect(queries).toEqual(Array.from({ length: asked }, (_, page) => ({ current: page + 1, size: 2 })))
  })
})

test('reaching the bottom twice requests a page once', async () => {
  const service = slowService()
  const list = usePageList(service.fetchPage, { size: 2 })
  void list.refresh()
  // Page 1 is still pending, so this returns the running promise and doesn't request page 2.
  void list.loadMore()
  await service.asked[0].answer({ records: rows('a', 'b') })
  void list.loadMore()
  void list.loadMore()
  await service.asked[1].answer({ records: rows('c') })
  expect(service.pages()).toEqual([1, 2])
  expect(shown(list)).toBe('abc')
})

test('a failed next page keeps the rows and can be retried', async () => {
  const service = slowService()
  const list = usePageList(service.fetchPage, { size: 2 })
  void list.refresh()
  await service.asked[0].answer({ records: rows('a', 'b') })
  void list.loadMore()
  await service.asked[1].fail()
  expect([shown(list), list.status.value]).toEqual(['ab', 'failed'])
  // The failure left the last loaded page at 1, so the retry asks for page 2 again and not for
  // page 3.
  void list.loadMore()
  await service.asked[2].answer({ records: rows('c') })
  expect(service.pages()).toEqual([1, 2, 2])
  expect([shown(list), list.status.value]).toEqual(['abc', 'noMore'])
})

test("a response to an outdated request doesn't change the list", async () => {
  const service = slowService()
  const list = usePageList(service.fetchPage, { size: 2 })
  void list.refresh()
  void list.restart()
  await service.asked[1].answer({ records: rows('n', 'e') })
  // The first request is answered last. Its single row would end the list, so both the rows and
  // the status show whether it was dropped.
  await service.asked[0].answer({ records: rows('o') })
  expect([shown(list), list.status.value]).toEqual(['ne', 'more'])
})

test('a next page that arrives after a refresh is dropped, and is requested again', async () => {
  const service = slowService()
  const list = usePageList(service.fetchPage, { size: 2 })
  void list.refresh()
  await service.asked[0].answer({ records: rows('a', 'b') })
  void list.loadMore()
  // A refresh doesn't wait for the running page 2 but outdates it. Only page 1 had arrived, so
  // only page 1 is reloaded, as `asked[2]`.
  void list.refresh()
  await service.asked[2].answer({ records: rows('x', 'y') })
  await service.asked[1].answer({ records: rows('c', 'd') })
  expect(shown(list)).toBe('xy')
  void list.loadMore()
  expect(service.asked.at(-1)!.page).toBe(2)
})

test('a row that is added while the list loads stays', async () => {
  const { asked, fetchPage } = slowService()
  const list = usePageList<Row>(fetchPage, { size: 2 })
  void list.refresh()
  // A request is running, so `prepend` starts a second refresh, which outdates the first one.
  // Without it, the answer with "a" and "b" would remove the new row.
  list.prepend({ id: 'n' })
  await asked[0].answer({ records: rows('a', 'b'), total: 2 })
  expect(shown(list)).toBe('n')
  await asked[1].answer({ records: rows('n', 'a'), total: 3 })
  expect(shown(list)).toBe('na')
  // Nothing is pending now, so the row is added without another request, and the count of requests
  // stays at 2.
  list.prepend({ id: 'm' })
  expect(shown(list)).toBe('mna')
  expect(asked).toHaveLength(2)
})

test('a refresh reloads every page that was open, and keeps the rows if it fails', async () => {
  const service = slowService()
  const list = usePageList(service.fetchPage, { size: 2 })
  void list.refresh()
  await service.asked[0].answer({ records: rows('a', 'b') })
  void list.loadMore()
  await service.asked[1].answer({ records: rows('c', 'd') })

  void list.refresh()
  expect(shown(list)).toBe('abcd')
  // Page 2 is answered before page 1. The list waits for both and joins them by page number, not
  // by arrival.
  await service.asked[3].answer({ records: rows('c', 'd') })
  await service.asked[2].answer({ records: rows('n', 'a') })
  expect([shown(list), list.status.value]).toEqual(['nacd', 'more'])

  void list.refresh()
  // One failed page fails the whole refresh. As rows are on the screen, the status returns to
  // `more` instead of `failed`, so the list can still be continued.
  await service.asked[4].fail()
  expect([shown(list), list.status.value]).toEqual(['nacd', 'more'])
})

test('a refresh keeps the rows beyond its page limit, without a gap', async () => {
  let all = Array.from({ length: 15 }, (_, at) => String.fromCharCode(97 + at))
  const asked: number[] = []
  const list = usePageList<Row>(
    async ({ current }) => {
      asked.push(current)
      return { records: rows(...all.slice(current - 1, current)), total: all.length }
    },
    { size: 1 },
  )
  await list.refresh()
  for (let page = 2; page <= 12; page++) await list.loadMore()
  all = ['N', ...all]
  asked.length = 0
  await list.refresh()
  // Pages 1 to 10 now hold N and a to i. The old rows after "i", which are j, k and l, are kept
  // behind them, and the last page stays 12.
  expect([asked.length, shown(list)]).toEqual([10, 'Nabcdefghijkl'])
  // The new first row moved everything by one, so page 13 is "l", which is shown already and is
  // skipped. Only the second call, for page 14, brings "m".
  await list.loadMore()
  await list.loadMore()
  expect(shown(list)).toBe('Nabcdefghijklm')
  await list.refresh({ fromTop: true })
  expect(shown(list)).toBe('N')
})

test('a list whose pages vary in length ends with the last row', async () => {
  const pages = ['abc', 'de']
  // The backend ignores the size of 1, so pages times size would give only 2 of 5 after both
  // pages. The list ends because the 5 loaded rows reach the total.
  const ask = vi.fn(async ({ current }: PageRequest) => ({ records: rows(...pages[current - 1]), total: 5 }))
  const list = usePageList<Row>(ask, { size: 1 })
  await list.refresh()
  expect(list.status.value).toBe('more')
  await list.loadMore()
  await list.loadMore()
  expect([shown(list), list.status.value, ask.mock.calls.length]).toEqual(['abcde', 'noMore', 2])
})

test('rows without an id are not doubled by a refresh of the first pages', async () => {
  const list = usePageList(async ({ current }) => ({ records: [{ money: current }], total: 15 }), { size: 1 })
  await list.refresh()
  for (let page = 2; page <= 12; page++) await list.loadMore()
  await list.refresh()
  // Without ids, the list can't find where the refreshed rows end among the old ones. It drops
  // rows 11 and 12 rather than risk doubles, and would continue with page 11.
  expect(list.records.value.map(({ money }) => money)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10])
})

test('an empty list and a failed one differ, and a retry shows the skeleton again', async () => {
  const service = slowService()
  const list = usePageList(service.fetchPage, { size: 2 })
  expect(list.isFirstLoading.value).toBe(true)
  void list.refresh()
  await service.asked[0].fail()
  expect([list.isFirstLoading.value, list.status.value]).toEqual([false, 'failed'])
  // No page has been loaded yet, so `loadMore` requests page 1 again. The empty list after a
  // failure brings back the skeleton.
  void list.loadMore()
  expect(list.isFirstLoading.value, 'the list may not be empty').toBe(true)
  await service.asked[1].answer({ records: [] })
  expect([service.pages(), list.status.value]).toEqual([[1, 1], 'noMore'])
})

test('a response changes nothing after the page was closed', async () => {
  const service = slowService()
  const scope = effectScope()
  const list = scope.run(() => usePageList(service.fetchPage))!
  void list.refresh()
  // Stopping the scope stands for closing the page: the response that follows counts as outdated.
  scope.stop()
  await service.asked[0].answer({ records: rows('a') })
  expect(shown(list)).toBe('')
})

test('a widened list requests twice the rows each time, and the same number after a failure', async () => {
  const all = rows(...Array.from({ length: 25 }, (_, at) => String(at)))
  const asked: PageRequest[] = []
  let isOffline = false
  const list = usePageList(
    async (at) => {
      asked.push(at)
      if (isOffline) throw new Failure('unanswered')
      return { records: all.slice(0, at.size), total: all.length }
    },
    { isWidened: true },
  )
  await list.refresh()
  isOffline = true
  await list.loadMore()
  expect([list.records.value.length, list.status.value]).toEqual([10, 'failed'])
  isOffline = false
  await list.loadMore()
  await list.refresh()
  await list.loadMore()
  await list.loadMore()
  await list.refresh({ fromTop: true })
  // The failed request for 20 rows doesn't widen the list, so the retry asks for 20 again, not 40.
  // The refresh keeps 20, the next load asks for 40 and gets all 25 rows, the load after that
  // sends nothing, and `fromTop` returns to 10.
  expect(asked.map(({ size }) => size)).toEqual([10, 20, 20, 20, 40, 10])
  expect(new Set(asked.map(({ current }) => current))).toEqual(new Set([1]))
})

test('a widened list skips no row after others were removed, and can keep those until the next refresh', async () => {
  let all = rows(...'abcdefghij')
  const list = usePageList(async ({ size }) => ({ records: all.slice(0, size), total: all.length }), {
    size: 3,
    isWidened: true,
    keepsRemoved: true,
  })
  await list.refresh()
  // "a" and "c" are removed and "x" is new at the top. Requesting page 2 by number would now skip
  // a row.
  all = rows(...'xbdefghij')
  await list.loadMore()
  // The response is x, b, d, e, f, g. The removed "a" goes back to the front and "c" behind "b",
  // which it followed. Such rows don't count towards the end: 6 of 9 are loaded.
  expect([shown(list), list.status.value]).toEqual(['axbcdefg', 'more'])
  await list.loadMore()
  expect([shown(list), list.status.value]).toEqual(['axbcdefghij', 'noMore'])
  await list.refresh()
  expect(shown(list)).toBe('xbdefghij')
})
