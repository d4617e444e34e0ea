import { config } from '@/kernel_module/common/config'
import type { DocumentPage } from '@/kernel_module/utils/lessonFiles'

/** Where the reader leaves the pages for the overview: a long document's list is too much for a query. */
export const PAGES_KEY = 'resourceByScheduleList'

/** Told by the overview, with the page's place. */
export const PAGE_CHOSEN = 'imagebrowse'

export const addressOf = (page: DocumentPage): string =>
  typeof page === 'string' ? page : config.ossRESSrc + page.url
