import { browserAddress } from './address'
import type { PageOptions } from './types'

export interface PageEntry {
  id: number
  route: string
  options: PageOptions
}

interface HistoryState {
  /** the whole stack, so that a reload restores every page */
  pages: PageEntry[]
  /** counts relaunches: the pages of an earlier run can't be restored */
  run: number
  /** an extra entry, so that "back" closes a layer over the only page instead of leaving the app */
  isLayer?: boolean
}

type Follow = (kept: PageEntry[] | undefined, address: string) => void

const TRAVEL_TIMEOUT = 400

let run = 0
let isAtLayer = false
const readIsAtLayer = () => !!(history.state as HistoryState | null)?.isLayer
let expected: (() => void) | undefined
let pending = Promise.resolve()

const currentAddress = () => decodeHash(location.hash.replace(/^#/, ''))

/** Some browsers return non-ASCII characters encoded, although links never contain them encoded. */
function decodeHash(hash: string): string {
  return hash.replace(/(%[8-9A-F][0-9A-F])+/gi, (bytes) => {
    try {
      return decodeURIComponent(bytes)
    } catch {
      return bytes
    }
  })
}

/** `history.go` is asynchronous, so later changes are queued. */
function enqueue(step: () => void | Promise<void>): void {
  // Some browsers refuse frequent changes. The address is then out of date until the next change.
  pending = pending
    .then(step)
    .catch((error) => console.warn('history', error))
    .then(() => {
      isAtLayer = readIsAtLayer()
    })
}

async function travel(steps: number): Promise<void> {
  // `history.go(0)` would reload the page.
  if (!steps) return
  await new Promise<void>((resolve) => {
    const timer = setTimeout(done, TRAVEL_TIMEOUT)
    function done() {
      clearTimeout(timer)
      expected = undefined
      resolve()
    }
    expected = done
    history.go(steps)
  })
}

function write(how: 'pushState' | 'replaceState', pages: PageEntry[]): void {
  const top = pages[pages.length - 1]
  if (!top) return
  const state: HistoryState = { pages: structuredClone(pages), run }
  history[how](state, '', browserAddress(top.route, top.options))
}

export const pageHistory = {
  start(follow: Follow, goBack: () => void): { kept?: PageEntry[]; address: string } {
    window.addEventListener('popstate', (event) => {
      if (expected) return expected()
      const state = event.state as HistoryState | null
      if (state && state.run !== run) {
        // An entry from before a relaunch, whose pages are gone. Only "forward" leads there.
        history.back()
        return
      }
      const hasLeftLayer = isAtLayer && !!state && !state.isLayer
      isAtLayer = readIsAtLayer()
      if (hasLeftLayer) goBack()
      else follow(state?.pages, currentAddress())
    })
    const state = history.state as HistoryState | null
    run = state?.run ?? 0
    isAtLayer = readIsAtLayer()
    return { kept: state?.pages, address: currentAddress() }
  },
  /** Adds or removes the extra entry for a layer over the only page. */
  layer(isOpen: boolean) {
    enqueue(() => {
      if (isOpen === isAtLayer) return
      if (!isOpen) return travel(-1)
      history.pushState({ ...history.state, isLayer: true }, '')
    })
  },
  push(pages: PageEntry[]) {
    enqueue(() => write('pushState', pages))
  },
  replace(pages: PageEntry[]) {
    enqueue(() => write('replaceState', pages))
  },
  back(steps: number, pages: PageEntry[]) {
    enqueue(async () => {
      await travel(-steps)
      write('replaceState', pages)
    })
  },
  /** Undoes a step that the user took in the browser. `steps` is only called when its turn in the queue comes. */
  forward(steps: () => number) {
    enqueue(() => travel(steps()))
  },
  /** Starts a new stack, and goes back over the entries above its first page. */
  restart(steps: number, pages: PageEntry[]) {
    run += 1
    pageHistory.back(steps, pages)
  },
}
