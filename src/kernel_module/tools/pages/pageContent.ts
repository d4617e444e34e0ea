/** The response that a page or a part of it shows. Drops outdated ones; handles errors, retries and reloads. */
import { shallowRef, watch, type ShallowRef, type WatchSource } from 'vue'
import { problemOf, type Problem } from '../calls/answers'
import { logFault } from '../failure'
import { useRetry } from './failedLoads'
import { useLatest } from './latest'

export interface PageContent<T> {
  /** `undefined` until there is a response; `null` if the record doesn't exist */
  data: Readonly<ShallowRef<T | undefined>>
  /** why there is no data, after a failure */
  failed: Readonly<ShallowRef<Problem | undefined>>
  /** reloads the data and replaces it in place */
  refresh: () => Promise<void>
  /** for another request (a day, a tab): clears the data first */
  restart: () => Promise<void>
}

interface ContentOptions {
  /** What the request depends on. A change clears the data and loads it again. */
  about?: WatchSource[]
}

/** `empty` replaces the `null` that the gateway returns if there is nothing. */
export function usePageContent<T>(
  fetchContent: () => Promise<T | null | undefined>,
  options: ContentOptions & { empty: T },
): PageContent<T>
export function usePageContent<T>(fetchContent: () => Promise<T>, options?: ContentOptions): PageContent<T>
export function usePageContent<T>(
  fetchContent: () => Promise<T>,
  { about, empty }: ContentOptions & { empty?: T } = {},
): PageContent<T> {
  const begin = useLatest()
  const data = shallowRef<T>()
  const failed = shallowRef<Problem>()

  async function refresh() {
    const isLatest = begin()
    failed.value = undefined
    try {
      const answer = await fetchContent()
      if (isLatest()) data.value = answer ?? empty ?? (null as T)
    } catch (reason) {
      logFault('page content failed', reason)
      if (isLatest() && data.value === undefined) failed.value = problemOf(reason)
    }
  }

  function restart() {
    data.value = undefined
    return refresh()
  }

  if (about) watch(about, restart)

  // Some content, such as a number in the page's header, has no error notice with a retry button.
  useRetry(failed, refresh)

  return { data, failed, refresh, restart }
}
