import { onBackPress, usePageRecord } from './hooks'
import { openPages } from './stack'

/** How long (ms) the browser needs to go back one step. */
const STEP_TIME = 400

/**
 * For a page with a web page in a frame. "Back" first goes back on the web page. Only the browser knows whether that has a
 * step left. If not, the browser goes back to the page below, and the page stack follows.
 */
export function useWebPageBack(): void {
  // Without a page below, the browser has nowhere to go.
  if (openPages.length < 2) return
  const page = usePageRecord()
  let isGoing = false
  onBackPress(() => {
    // On iPhones, steps on the web page can clear or freeze the app's `history.state`. A "popstate" event still shows that the
    // browser has left this page.
    const hasLeft = window.event?.type === 'popstate'
    const isHere = !hasLeft && (!history.state || history.state.pages.at(-1)?.id === page.id)
    if (isHere && !isGoing) {
      isGoing = true
      setTimeout(() => (isGoing = false), STEP_TIME)
      history.back()
    }
    return isHere
  })
}
