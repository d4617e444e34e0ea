/** Types that allow only the query parameters that a page declares. */
import type { OptionsByPage } from '@/phone/pages'
import type { Flag } from '../utils/util/flag'

declare const key: unique symbol

/** The path of a page with a route key. */
export type PagePath<Key> = string & { readonly [key]: Key }

/** Pages without an entry in `pageOptions.ts` have no parameters. Paths from outside accept any. */
type OptionsAt<Route> =
  Route extends PagePath<infer Key>
    ? Key extends keyof OptionsByPage
      ? OptionsByPage[Key]
      : object
    : Route extends keyof OptionsByPage
      ? OptionsByPage[Route]
      : Record<PropertyKey, unknown>

/** The types that callers may pass: numbers, booleans and flags are converted to text. */
type Given<Option> = (NonNullable<Option> extends string ? string | number | boolean | Flag : Option) | null

export type QueryOf<Route> = { [Name in keyof OptionsAt<Route>]?: Given<OptionsAt<Route>[Name]> }

/** The query, with only the parameters that the page declares. A spread object could otherwise add more. */
export type Exact<Query, Route> = [Exclude<keyof Query, keyof OptionsAt<Route>>] extends [never]
  ? Query
  : Query & { [Name in Exclude<keyof Query, keyof OptionsAt<Route>>]: never }

/** Parameters of any page, for a page that returns something to the one that opened it. */
export type AnyQuery = { [Key in keyof OptionsByPage]: QueryOf<Key> }[keyof OptionsByPage]
