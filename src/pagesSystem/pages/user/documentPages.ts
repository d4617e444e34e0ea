/** Storage key of the document's pages for the overview. A long list doesn't fit into a query. */
export const PAGES_KEY = 'resourceByScheduleList'

/** Event from the overview, with the index of the chosen page. */
export const PAGE_CHOSEN = 'imagebrowse'
