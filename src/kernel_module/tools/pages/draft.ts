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
  const textOf = () => JSON.stringify(values)
  let untouched = textOf()

  /** An earlier version of the page may have kept other fields. */
  function restore(): void {
    const kept: Partial<Values> = unsent.content() ?? {}
    untouched = textOf()
    for (const name of Object.keys(values) as (keyof Values)[]) {
      const value = kept[name]
      if (value !== undefined) values[name] = value
    }
  }
  restore()

  watch(textOf, (text) => (text === untouched ? unsent.remove() : unsent.keep({ ...toRaw(values) })))

  return {
    ...unsent,
    /** once the page has filled in what the platform knows: what was typed goes over it */
    restore,
  }
}
