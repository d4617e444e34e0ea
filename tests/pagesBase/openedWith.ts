/** The query parameters that pages need to have something to show. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesBase/pages/web-view/web-view': { url: encodeURIComponent('http://localhost:1/'), isNoLogin: 'true' },
}
