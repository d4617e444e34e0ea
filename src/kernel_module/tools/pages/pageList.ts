/** The one paged list: page numbers, the last page, late answers, failed pages, refreshing in place. */
import { ref, shallowRef, watch, type Ref, type ShallowRef, type WatchSource } from 'vue'
import { problemOf, type Problem } from '../calls/answers'
import { logFault } from '../failure'
import { useLoadAgain } from './failedLoads'
import { useLatest } from './latest'

export interface PageQuery {
  current: number
  size: number
}

/**
 * Some lists begin with a page twice as long as the others, which are counted as if it were two:
 * `usePageList((at) => getAction(globel.X, afterLongFirst(at)), { size: 5 })`
 */
export const afterLongFirst = ({ current, size }: PageQuery): PageQuery =>
  current === 1 ? { current, size: 2 * size } : { current: current + 1, size }

/** Some services answer the rows alone, some nothing at all where there are none. */
type PageAnswer<T> = { records?: T[]; total?: number | string } | T[] | null | undefined

export type PageListStatus = 'more' | 'loading' | 'noMore' | 'failed'

export interface PageListOptions<T> {
  /** 1 where the gateway alone decides how long a page is */
  size?: number
  /** Asks for the first page alone, each time with twice the rows: for lists whose rows move between pages. */
  isWidened?: boolean
  /** What the question depends on. When it changes, the old rows go and the new ones are asked for. */
  about?: WatchSource[]
  /** what a row is known by: it appears once, even when the rows move while the learner reads */
  rowKey?: (row: T) => unknown
}

export interface RefreshWay {
  /** the first page alone, not all that were loaded */
  fromTop?: boolean
}

export interface PageList<T> {
  records: Ref<T[]>
  total: Ref<number>
  status: Ref<PageListStatus>
  /** why the last question has failed */
  failed: Readonly<ShallowRef<Problem | undefined>>
  /** nothing has been answered yet: time for a skeleton */
  isFirstLoading: Ref<boolean>
  /** asks again for what is on the screen and replaces it in place */
  refresh: (way?: RefreshWay) => Promise<void>
  /** for another question (a filter, a search): the old rows go at once */
  restart: () => Promise<void>
  /** the next page, or the failed one again */
  loadMore: () => Promise<void>
  /** shows a row that the learner has just written, as the first */
  prepend: (row: T) => void
  rowKey: (row: T) => unknown
}

/** Refreshes the list, and rejects if that failed: for those who need to know the current state of a row. */
export async function lookAgain<T>({ refresh, failed }: PageList<T>, way?: RefreshWay): Promise<void> {
  await refresh(way)
  if (failed.value) throw failed.value.reason
}

/** A refresh asks again for no more pages than these; whoever has read further keeps the rows behind them. */
const MOST_REFRESHED = 10

const readAnswer = <T>(answer: PageAnswer<T>) => {
  const { records, total } = Array.isArray(answer) ? { records: answer, total: 0 } : (answer ?? {})
  return { rows: records ?? [], total: Number(total) || 0 }
}

/** Pages to load in one go. */
interface Pages {
  from: number
  to?: number
  /** The last page on the screen; it may come after `to`. */
  lastShown?: number
  /** rows a page */
  rowsAsked?: number
}

export function usePageList<T>(
  fetchPage: (at: PageQuery) => Promise<PageAnswer<T>>,
  { size = 10, isWidened, about, rowKey = (row) => (row as { id?: unknown }).id }: PageListOptions<T> = {},
): PageList<T> {
  const records = ref([]) as Ref<T[]>
  const total = ref(0)
  const status = ref<PageListStatus>('loading')
  const failed = shallowRef<Problem>()
  const isFirstLoading = ref(true)
  const begin = useLatest()

  let lastPage = 0
  /** rows a page, as it was last answered */
  let width = size
  /** where the list stood before the running question */
  let settled: PageListStatus = 'more'
  let pending: Promise<void> | undefined

  /** Rows that moved to the next page while the learner was reading are on the screen already. */
  function join(shown: T[], next: T[]): T[] {
    const known = new Set(shown.map(rowKey))
    known.delete(undefined)
    return [...shown, ...next.filter((row) => !known.has(rowKey(row)))]
  }

  /** The rows on the screen that follow those that were asked for again. */
  function rowsBehind(refreshed: T[]): T[] {
    const lastKey = refreshed.length ? rowKey(refreshed.at(-1)!) : undefined
    // Rows without a key are all alike.
    const at = lastKey === undefined ? -1 : records.value.findIndex((row) => rowKey(row) === lastKey)
    return at < 0 ? [] : records.value.slice(at + 1)
  }

  async function ask({ from, to = from, lastShown = to, rowsAsked = width }: Pages): Promise<void> {
    const isLatest = begin()
    status.value = 'loading'
    // Asked again after a failure, an empty list knows as little as at first.
    if (failed.value && !records.value.length) isFirstLoading.value = true
    failed.value = undefined
    try {
      const numbers = Array.from({ length: to - from + 1 }, (_, index) => from + index)
      const pages = (
        await Promise.all(numbers.map((page) => fetchPage({ current: page, size: rowsAsked })))
      ).map(readAnswer)
      if (!isLatest()) return

      const short = pages.findIndex(({ rows }) => rows.length < rowsAsked)
      const shown = pages.reduce((rows, page) => join(rows, page.rows), from === 1 ? [] : records.value)
      const rest = short < 0 && lastShown > to ? rowsBehind(shown) : []
      if (short >= 0) lastPage = from + short
      else lastPage = rest.length ? lastShown : to
      width = rowsAsked
      records.value = join(shown, rest)
      const count = pages.at(-1)!.total
      total.value = count || records.value.length
      const isWhole = count > 0 && Math.max(lastPage * width, records.value.length) >= count
      settled = short >= 0 || isWhole ? 'noMore' : 'more'
    } catch (reason) {
      if (!isLatest()) return
      logFault('list page failed', reason)
      failed.value = problemOf(reason)
      // Rows that could not be refreshed are still worth reading; a next page can be asked for again.
      if (from > 1 || rowsAsked > width || !records.value.length) settled = 'failed'
    }
    status.value = settled
    isFirstLoading.value = false
  }

  function start(pages: Pages): Promise<void> {
    const asked = ask(pages).finally(() => {
      if (pending === asked) pending = undefined
    })
    pending = asked
    return asked
  }

  function refresh({ fromTop }: RefreshWay = {}): Promise<void> {
    const lastShown = fromTop ? 1 : Math.max(lastPage, 1)
    const to = Math.min(lastShown, MOST_REFRESHED)
    return start({ from: 1, to, lastShown, rowsAsked: fromTop ? size : width })
  }

  function restart(): Promise<void> {
    records.value = []
    total.value = 0
    lastPage = 0
    width = size
    isFirstLoading.value = true
    return start({ from: 1 })
  }

  function loadMore(): Promise<void> {
    if (pending) return pending
    if (settled === 'noMore') return Promise.resolve()
    return start(isWidened ? { from: 1, rowsAsked: width * 2 } : { from: lastPage + 1 })
  }

  function prepend(row: T): void {
    records.value.unshift(row)
    total.value += 1
    // The answer that is on its way may not know the row, which would be gone again.
    if (pending) void refresh()
  }

  if (about) watch(about, restart)
  useLoadAgain(failed, refresh)

  return { records, total, status, failed, isFirstLoading, refresh, restart, loadMore, prepend, rowKey }
}
