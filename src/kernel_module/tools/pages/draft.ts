import { onScopeDispose, toRaw, watch } from 'vue'
import { usePageRecord } from '@/phone/pages'
import { appRun } from '@/phone/storage'
import { unsentAt } from '../unsent'

function usePagePlace(): string {
  const { route, options } = usePageRecord()
  return `${route} ${JSON.stringify(options)}`
}

/**
 * For a page that sends without anything typed: `useSending(proof, { mark: usePageMark(), onEarlierAttempt })` knows of
 * what was on its way when the app closed.
 */
export const usePageMark = () => unsentAt(usePagePlace()).mark

interface Kept<Values> {
  fields: Partial<Values>
  /** the run of the app that has kept them */
  run: string
}

interface DraftOptions<Values> {
  /** Where the fields are kept. Without it, each page has a place of its own, by its route and options. */
  place?: string
  /**
   * Fields that are also there at the next visit, until they are sent or emptied. Only for text that somebody typed for
   * something new, such as a comment: an old choice, or an old edit of a stored record, would be sent unnoticed.
   */
  lasting?: readonly (keyof Values & string)[]
}

/**
 * Keeps the fields of a page over a reload. When the page is left, or the app is closed, all but the `lasting` ones are
 * dropped. Never for passwords and codes.
 */
export function useDraft<Values extends object>(
  values: Values,
  { place, lasting = [] }: DraftOptions<Values> = {},
) {
  const pagePlace = usePagePlace()
  const unsent = unsentAt<Kept<Values>>(place ?? pagePlace)
  const content = () => unsent.content()?.fields
  const copy = () => new Map(Object.entries(values).map(([name, value]) => [name, JSON.stringify(value)]))
  let untouched = copy()

  function keep(fields: [name: string, value: unknown][]): void {
    if (!fields.length) return unsent.remove()
    unsent.keep({ fields: Object.fromEntries(fields) as Partial<Values>, run: appRun() })
  }

  /** While something is being sent all fields stay, in case it has to be sent again. */
  function endVisit(): void {
    const fields = content()
    if (!fields || unsent.mark.earlier() !== undefined) return
    keep(Object.entries(fields).filter(([name]) => (lasting as readonly string[]).includes(name)))
  }
  if (unsent.content()?.run !== appRun()) endVisit()
  onScopeDispose(endVisit)

  function restore(): void {
    untouched = copy()
    // An earlier version of the page may have kept other fields.
    const fields: Partial<Values> = content() ?? {}
    for (const name of Object.keys(values) as (keyof Values)[]) {
      const value = fields[name]
      if (value !== undefined) values[name] = value
    }
  }
  restore()

  // Only what was touched: the rest may be newer on the platform after a reload.
  watch(
    () => JSON.stringify(values),
    () =>
      keep(
        Object.entries(toRaw(values)).filter(
          ([name, value]) => JSON.stringify(value) !== untouched.get(name),
        ),
      ),
  )

  return {
    content,
    remove: unsent.remove,
    mark: unsent.mark,
    /** To be called once the page has filled in the stored record: puts the kept fields over it. */
    restore,
  }
}
