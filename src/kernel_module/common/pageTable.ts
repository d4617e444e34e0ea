import { pages, type PageRow } from './pages.ts'

type Packages = typeof pages
type KeysOf<Package> = {
  [Page in keyof Package]: Package[Page] extends PageRow ? Package[Page][0] : never
}[keyof Package]
export type PageKey = Exclude<{ [Name in keyof Packages]: KeysOf<Packages[Name]> }[keyof Packages], ''>

export interface PageRecord {
  /** from the app's root, as in `$mRoutesConfig` */
  path: string
  /** '' for pages that are only opened by path */
  key: PageKey | ''
  isForVisitors: boolean
}

/**
 * The build takes titles and marks from here into `virtual:page-files`, to keep them out of the first screen's code.
 */
export const pageRows = Object.entries<Record<string, PageRow>>(pages).flatMap(([prefix, files]) =>
  Object.entries(files).map(([file, row]): [path: string, row: PageRow] => [prefix + file, row]),
)

export const pageTable = pageRows.map(
  ([path, [key, , ...marks]]) => ({ path, key, isForVisitors: marks.includes('visitors') }) as PageRecord,
)

const records = new Map(pageTable.map((record) => [record.path, record]))

/** The record of a page, or `undefined` if the app has none with this path. */
export const pageByPath = (path: string) => records.get(path)
