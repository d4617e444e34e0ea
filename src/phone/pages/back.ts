/** Layers that "back" closes before it leaves a page: sheets, dialogs, steps of a form. */
import { shallowReactive } from 'vue'
import type { OpenPage } from './types'

interface BackHandler {
  /** returns true if it has handled "back" */
  handle: () => boolean
  /** only asked while this page is on top; without a page, always */
  page?: OpenPage
}

const handlers = shallowReactive<BackHandler[]>([])

/** Adds a handler, which is asked before older ones. Returns the function that removes it. */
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
