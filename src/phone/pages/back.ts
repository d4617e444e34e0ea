/** What "back" closes before it leaves a page: sheets, dialogs, steps of a form. */
import { shallowReactive } from 'vue'
import type { OpenPage } from './types'

interface BackHandler {
  /** true: that was what "back" was for */
  handle: () => boolean
  /** asked only while this page is on top; without one, always */
  page?: OpenPage
}

const handlers = shallowReactive<BackHandler[]>([])

/** The latest is asked first. Returns the call that ends it. */
export function interceptBack(handle: () => boolean, page?: OpenPage): () => void {
  const handler = { handle, page }
  handlers.push(handler)
  return () => {
    const at = handlers.indexOf(handler)
    if (at >= 0) handlers.splice(at, 1)
  }
}

const handlersOver = (top: OpenPage | undefined) => handlers.filter(({ page }) => !page || page === top)

export const countLayers = (top: OpenPage | undefined): number => handlersOver(top).length

export const isBackTaken = (top: OpenPage | undefined): boolean =>
  handlersOver(top)
    .toReversed()
    .some(({ handle }) => handle())
