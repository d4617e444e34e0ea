import { browserAddress } from './address'
import type { PageOptions } from './types'

export interface PageEntry {
  id: number
  route: string
  options: PageOptions
}

interface HistoryState {
  /** the whole stack, so that a reload finds every page again */
  pages: PageEntry[]
  /** counts relaunches: what lies before one cannot be walked back to */
  run: number
  /** an entry beside those of the pages: from it, "back" closes what lies over the only page */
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

/** Some browsers hand back non-ASCII characters encoded; those were never written that way by a link. */
function decodeHash(hash: string): string {
  return hash.replace(/(%[8-9A-F][0-9A-F])+/gi, (bytes) => {
    try {
      return decodeURIComponent(bytes)
    } catch {
      return bytes
    }
  })
}

/** The browser travels in its history some time after it is asked to; later changes wait for it. */
function enqueue(step: () => void | Promise<void>): void {
  // Some browsers refuse many changes in a short time. The address then lags until the next one.
  pending = pending
    .then(step)
    .catch((error) => console.warn('history', error))
    .then(() => {
      isAtLayer = readIsAtLayer()
    })
}

async function travel(steps: number): Promise<void> {
  // To the browser, no steps at all mean "load everything again".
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
        // What was open before a relaunch can only be walked forward to, and is gone.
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
  /** Whether something lies over the only page. */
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
  /** Takes back a step of the browser's own. Its number is asked for when its turn has come. */
  forward(steps: () => number) {
    enqueue(() => travel(steps()))
  },
  /** The stack begins anew: the entries above its first page are walked back over. */
  restart(steps: number, pages: PageEntry[]) {
    run += 1
    pageHistory.back(steps, pages)
  },
}
