/** The one answer that a page or a part of it shows: late answers, failures that can be asked again, refreshing in place. */
import { shallowRef, watch, type ShallowRef, type WatchSource } from 'vue'
import { problemOf, type Problem } from '../calls/answers'
import { logFault } from '../failure'
import { useLoadAgain } from './failedLoads'
import { useLatest } from './latest'

export interface PageContent<T> {
  /** nothing until there is an answer; null: there is no such thing */
  data: Readonly<ShallowRef<T | undefined>>
  /** why there is nothing to show, once asking has failed */
  failed: Readonly<ShallowRef<Problem | undefined>>
  /** asks again for what is on the screen and replaces it in place */
  refresh: () => Promise<void>
  /** for another question (a day, a tab): the old answer goes at once */
  restart: () => Promise<void>
}

interface ContentOptions {
  /** What the question depends on. When it changes, the old answer goes and the new one is asked for. */
  about?: WatchSource[]
}

/** `empty` stands in for the `null` that the gateway answers where there is nothing. */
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

  // A figure at a page's head has no notice that would ask again.
  useLoadAgain(failed, refresh)

  return { data, failed, refresh, restart }
}
