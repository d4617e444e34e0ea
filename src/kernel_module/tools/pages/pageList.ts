/** A paged list: page numbers, the last page, outdated responses, failed pages, reloads in place. */
import { ref, shallowRef, watch, type Ref, type ShallowRef, type WatchSource } from 'vue'
import { problemOf, type Problem } from '../calls/answers'
import { logFault } from '../failure'
import { useRetry } from './failedLoads'
import { useLatest } from './latest'

export interface PageRequest {
  current: number
  size: number
}

/**
 * For endpoints whose first page is twice as long as the others and counts as two:
 * `usePageList((at) => getAction(globel.X, afterLongFirst(at)), { size: 5 })`
 */
export const afterLongFirst = ({ current, size }: PageRequest): PageRequest =>
  current === 1 ? { current, size: 2 * size } : { current: current + 1, size }

/** Some endpoints return only the rows, and some return nothing if there are none. */
type PageAnswer<T> = { records?: T[]; total?: number | string } | T[] | null | undefined

export type PageListStatus = 'more' | 'loading' | 'noMore' | 'failed'

export interface PageListOptions<T> {
  /** rows per page; 1 if the gateway ignores the size */
  size?: number
  /** Always load the first page only, with twice the rows each time: for lists whose rows move between pages. */
  isWidened?: boolean
  /** In a widened list, rows that the learner removes stay until the next refresh, so that a removal can be undone. */
  keepsRemoved?: boolean
  /** What the request depends on. A change clears the rows and loads them again. */
  about?: WatchSource[]
  /** Identifies a row, so that it shows once, even if rows move between pages while the learner reads. */
  rowKey?: (row: T) => unknown
}

export interface RefreshWay {
  /** reload the first page only, not all that were loaded */
  fromTop?: boolean
}

export interface PageList<T> {
  records: Ref<T[]>
  total: Ref<number>
  status: Ref<PageListStatus>
  /** why the last request failed */
  failed: Readonly<ShallowRef<Problem | undefined>>
  /** no response yet: show a skeleton */
  isFirstLoading: Ref<boolean>
  /** reloads the rows on the screen and replaces them in place */
  refresh: (way?: RefreshWay) => Promise<void>
  /** for another request (a filter, a search): clears the rows first */
  restart: () => Promise<void>
  /** loads the next page, or retries the failed one */
  loadMore: () => Promise<void>
  /** adds a row that the learner has just written, at the top */
  prepend: (row: T) => void
  rowKey: (row: T) => unknown
}

/** Refreshes the list and rejects if that fails: for callers that need a row's current state. */
export async function refreshOrThrow<T>({ refresh, failed }: PageList<T>, way?: RefreshWay): Promise<void> {
  await refresh(way)
  if (failed.value) throw failed.value.reason
}

/** A refresh loads at most this many pages. The rows after them stay as they are. */
const MOST_REFRESHED = 10

const readAnswer = <T>(answer: PageAnswer<T>) => {
  const { records, total } = Array.isArray(answer) ? { records: answer, total: 0 } : (answer ?? {})
  return { rows: records ?? [], total: Number(total) || 0 }
}

/** Pages to load at once. */
interface Pages {
  from: number
  to?: number
  /** the last page on the screen, which may be after `to` */
  lastShown?: number
  /** rows per page */
  rowsAsked?: number
}

export function usePageList<T>(
  fetchPage: (at: PageRequest) => Promise<PageAnswer<T>>,
  {
    size = 10,
    isWidened,
    keepsRemoved,
    about,
    rowKey = (row) => (row as { id?: unknown }).id,
  }: PageListOptions<T> = {},
): PageList<T> {
  const records = ref([]) as Ref<T[]>
  const total = ref(0)
  const status = ref<PageListStatus>('loading')
  const failed = shallowRef<Problem>()
  const isFirstLoading = ref(true)
  const begin = useLatest()

  let lastPage = 0
  /** rows per page in the last response */
  let width = size
  /** the status before the running request */
  let settled: PageListStatus = 'more'
  let pending: Promise<void> | undefined

  /** Skips rows that are on the screen already: they may have moved to the next page meanwhile. */
  function join(shown: T[], next: T[]): T[] {
    const known = new Set(shown.map(rowKey))
    known.delete(undefined)
    return [...shown, ...next.filter((row) => !known.has(rowKey(row)))]
  }

  /** The rows on the screen after those that were refreshed. */
  function rowsBehind(refreshed: T[]): T[] {
    const lastKey = refreshed.length ? rowKey(refreshed.at(-1)!) : undefined
    // Rows without a key can't be told apart.
    const at = lastKey === undefined ? -1 : records.value.findIndex((row) => rowKey(row) === lastKey)
    return at < 0 ? [] : records.value.slice(at + 1)
  }

  /** Puts rows that are on the screen, but not in the list any more, behind the rows that they followed. */
  function withRemoved(rows: T[]): T[] {
    const all = [...rows]
    let next = 0
    for (const row of records.value) {
      const at = all.findIndex((one) => rowKey(one) === rowKey(row))
      if (at < 0) all.splice(next, 0, row)
      next = (at < 0 ? next : at) + 1
    }
    return all
  }

  async function ask({ from, to = from, lastShown = to, rowsAsked = width }: Pages): Promise<void> {
    const isLatest = begin()
    status.value = 'loading'
    // After a failure, an empty list shows its skeleton again.
    if (failed.value && !records.value.length) isFirstLoading.value = true
    failed.value = undefined
    try {
      const numbers = Array.from({ length: to - from + 1 }, (_, index) => from + index)
      const pages = (
        await Promise.all(numbers.map((page) => fetchPage({ current: page, size: rowsAsked })))
      ).map(readAnswer)
      if (!isLatest()) return

      // With a total, a short page isn't the last one: the gateway leaves out rows that the user may not see.
      const end = pages.findIndex(
        (page) => !page.rows.length || (!page.total && page.rows.length < rowsAsked),
      )
      const shown = pages.reduce((rows, page) => join(rows, page.rows), from === 1 ? [] : records.value)
      const rest = end < 0 && lastShown > to ? rowsBehind(shown) : []
      if (end >= 0) lastPage = from + end
      else lastPage = rest.length ? lastShown : to
      const loaded = join(shown, rest)
      records.value = keepsRemoved && rowsAsked > width ? withRemoved(loaded) : loaded
      width = rowsAsked
      const count = pages.at(-1)!.total
      total.value = count || records.value.length
      const isWhole = count > 0 && Math.max(lastPage * width, loaded.length) >= count
      settled = end >= 0 || isWhole ? 'noMore' : 'more'
    } catch (reason) {
      if (!isLatest()) return
      logFault('list page failed', reason)
      failed.value = problemOf(reason)
      // After a failed refresh, the old rows stay. A failed next page can be retried.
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
    // The running response may not contain the new row and would remove it.
    if (pending) void refresh()
  }

  if (about) watch(about, restart)
  useRetry(failed, refresh)

  return { records, total, status, failed, isFirstLoading, refresh, restart, loadMore, prepend, rowKey }
}
