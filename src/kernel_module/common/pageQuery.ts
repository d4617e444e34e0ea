/** The types of a query on its way to a page: only what the page takes, whoever opens it. */
import type { OptionsByPage } from '@/phone/pages'
import type { Flag } from '../utils/util/flag'

declare const key: unique symbol

/** The path of a page that is known by its route key. */
export type PagePath<Key> = string & { readonly [key]: Key }

/** A page without a row in `pageOptions.ts` takes nothing; what a path from elsewhere leads to takes anything. */
type OptionsAt<Route> =
  Route extends PagePath<infer Key>
    ? Key extends keyof OptionsByPage
      ? OptionsByPage[Key]
      : object
    : Route extends keyof OptionsByPage
      ? OptionsByPage[Route]
      : Record<PropertyKey, unknown>

/** What a caller may hand over: numbers, truth values and flags become text on the way. */
type Given<Option> = (NonNullable<Option> extends string ? string | number | boolean | Flag : Option) | null

export type QueryOf<Route> = { [Name in keyof OptionsAt<Route>]?: Given<OptionsAt<Route>[Name]> }

/** The query itself, without a name that the page doesn't know: a record that is spread into it may bring some. */
export type Exact<Query, Route> = [Exclude<keyof Query, keyof OptionsAt<Route>>] extends [never]
  ? Query
  : Query & { [Name in Exclude<keyof Query, keyof OptionsAt<Route>>]: never }

/** What one page or another takes: for a page that hands something back, whichever has opened it. */
export type AnyQuery = { [Key in keyof OptionsByPage]: QueryOf<Key> }[keyof OptionsByPage]
