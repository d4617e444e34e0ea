import { toRaw, watch } from 'vue'
import { usePageRecord } from '@/phone/pages'
import { unsentAt } from '../unsent'

function usePagePlace(): string {
  const { route, options } = usePageRecord()
  return `${route} ${JSON.stringify(options)}`
}

/**
 * For a page that sends without anything typed: `useSending(arrival, { mark: usePageMark(), arrivedEarlier })` knows of
 * what was on its way when the app closed.
 */
export const usePageMark = () => unsentAt(usePagePlace()).mark

/**
 * Keeps what is typed into a page: it is there again after "back", a reload or another person's session, until it is
 * sent (`remove`) or emptied. Never for passwords and codes.
 */
export function useDraft<Values extends object>(values: Values, place?: string) {
  const pagePlace = usePagePlace()
  const unsent = unsentAt<Partial<Values>>(place ?? pagePlace)
  const copy = () => new Map(Object.entries(values).map(([name, value]) => [name, JSON.stringify(value)]))
  let untouched = copy()

  /** An earlier version of the page may have kept other fields. What was emptied, and not sent, is as the platform has it. */
  function restore(): void {
    const kept: Partial<Values> = unsent.content() ?? {}
    const isSent = unsent.mark.earlier() !== undefined
    untouched = copy()
    for (const name of Object.keys(values) as (keyof Values)[]) {
      const value = kept[name]
      if (value !== undefined && (value !== '' || isSent)) values[name] = value
    }
  }
  restore()

  /** Only what was touched: the rest may be newer on the platform when the page is opened again. */
  const typed = () =>
    Object.entries(toRaw(values)).filter(([name, value]) => JSON.stringify(value) !== untouched.get(name))

  watch(
    () => JSON.stringify(values),
    () => {
      const kept = typed()
      if (kept.length) unsent.keep(Object.fromEntries(kept) as Partial<Values>)
      else unsent.remove()
    },
  )

  return {
    ...unsent,
    /** once the page has filled in what the platform knows: what was typed goes over it */
    restore,
  }
}
