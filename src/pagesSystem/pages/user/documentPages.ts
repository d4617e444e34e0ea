/** Where the reader leaves the pages for the overview: a long document's list is too much for a query. */
export const PAGES_KEY = 'resourceByScheduleList'

/** Told by the overview, with the page's place. */
export const PAGE_CHOSEN = 'imagebrowse'
