import { pages, type PageMark, type PageRow } from './pages.ts'

type Packages = typeof pages
type KeysOf<Package> = {
  [Page in keyof Package]: Package[Page] extends PageRow ? Package[Page][0] : never
}[keyof Package]
export type PageKey = Exclude<{ [Name in keyof Packages]: KeysOf<Packages[Name]> }[keyof Packages], ''>

export interface PageRecord {
  /** from the app's root, as in `$mRoutesConfig` */
  path: string
  /** empty for a page that is opened by its path alone */
  key: PageKey | ''
  title: string
  marks: readonly PageMark[]
}

const rows = Object.entries<Record<string, PageRow>>(pages).flatMap(([prefix, files]) =>
  Object.entries(files).map(([file, row]): [string, PageRow] => [prefix + file, row]),
)

export const pageTable = rows.map(
  ([path, [key, title = '', ...marks]]) => ({ path, key, title, marks }) as PageRecord,
)

const records = new Map(pageTable.map((record) => [record.path, record]))

/** The record of a page, or nothing where the app has no such page. */
export const pageByPath = (path: string) => records.get(path)
