import { onScopeDispose, toRaw, watch } from 'vue'
import { usePageRecord } from '@/phone/pages'
import { appRun } from '@/phone/storage'
import { appInfo } from '../../common/appInfo'
import { unsentAt } from '../unsent'

/** By school, too: a learner of two schools writes to each of them. */
function usePagePlace(): string {
  const { route, options } = usePageRecord()
  return `${appInfo.orgCode} ${route} ${JSON.stringify(options)}`
}

/**
 * For a page that submits without a form: `useSending(proof, { mark: usePageMark(), onEarlierAttempt })` remembers a
 * request that was under way when the app closed.
 */
export const usePageMark = () => unsentAt(usePagePlace()).mark

interface Kept<Values> {
  fields: Partial<Values>
  /** the run of the app that stored them */
  run: string
  /** The only page that restores them. Unset if the next visit needs them, too. */
  pageId?: number
}

interface DraftOptions<Values> {
  /** Storage place of the fields. By default, each page has its own, by school, route and query parameters. */
  place?: string
  /**
   * Newly typed texts, such as a comment. Until they are sent or emptied, the next visit has all fields as they were left:
   * the text belongs to the stars, or to the person it answers. Not for stored records: an old edit would be sent unnoticed.
   */
  lasting?: readonly (keyof Values & string)[]
}

/**
 * Keeps a page's fields over a reload. When the page is left or the app is closed, it drops them, unless one is `lasting`.
 * Never use it for passwords and codes.
 */
export function useDraft<Values extends object>(
  values: Values,
  { place, lasting = [] }: DraftOptions<Values> = {},
) {
  const pagePlace = usePagePlace()
  const { id: pageId } = usePageRecord()
  const unsent = unsentAt<Kept<Values>>(place ?? pagePlace)
  const content = () => unsent.content()?.fields
  const copy = () => new Map(Object.entries(values).map(([name, value]) => [name, JSON.stringify(value)]))
  let untouched = copy()

  function endVisit(): void {
    const fields = content()
    if (!fields) return
    // While a request is under way, keep the fields in case it has to be sent again.
    const isWanted = unsent.mark.earlier() !== undefined || lasting.some((name) => name in fields)
    if (isWanted) unsent.keep({ fields, run: appRun() })
    else unsent.remove()
  }
  // The app was closed, or it was reloaded and the user never returned to the page: that visit has ended.
  const kept = unsent.content()
  if (kept?.run !== appRun() || (kept.pageId ?? pageId) !== pageId) endVisit()
  onScopeDispose(endVisit)

  function restore(): void {
    untouched = copy()
    // An earlier version of the page may have stored other fields.
    const fields: Partial<Values> = content() ?? {}
    for (const name of Object.keys(values) as (keyof Values)[]) {
      const value = fields[name]
      if (value !== undefined) values[name] = value
    }
  }
  restore()

  // Store edited fields only: after a reload, the backend may have newer values for the others.
  watch(
    () => JSON.stringify(values),
    () => {
      const edited = Object.entries(toRaw(values)).filter(
        ([name, value]) => JSON.stringify(value) !== untouched.get(name),
      )
      if (!edited.length) return unsent.remove()
      unsent.keep({ fields: Object.fromEntries(edited) as Partial<Values>, run: appRun(), pageId })
    },
  )

  return {
    content,
    remove: unsent.remove,
    /** Call this once the fields have been sent, even if the page has closed meanwhile: it also empties them. */
    reset() {
      for (const [name, value] of untouched) Object.assign(values, { [name]: value && JSON.parse(value) })
      // After the page has closed, the watcher above no longer does this.
      unsent.remove()
    },
    mark: unsent.mark,
    /** Call this after filling in the stored record: it puts the kept fields on top. */
    restore,
  }
}
