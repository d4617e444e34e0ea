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
}

type Follow = (kept: PageEntry[] | undefined, address: string) => void

const TRAVEL_TIMEOUT = 400

let run = 0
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
  pending = pending.then(step)
}

function travel(steps: number): Promise<void> {
  return new Promise((resolve) => {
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

let depth = 0

export const pageHistory = {
  start(follow: Follow): { kept?: PageEntry[]; address: string } {
    window.addEventListener('popstate', (event) => {
      if (expected) return expected()
      const state = event.state as HistoryState | null
      if (state && state.run !== run) {
        // What was open before a relaunch can only be walked forward to, and is gone.
        history.back()
        return
      }
      if (state) depth = state.pages.length
      follow(state?.pages, currentAddress())
    })
    const state = history.state as HistoryState | null
    run = state?.run ?? 0
    depth = state?.pages.length ?? 0
    return { kept: state?.pages, address: currentAddress() }
  },
  push(pages: PageEntry[]) {
    depth = pages.length
    enqueue(() => write('pushState', pages))
  },
  replace(pages: PageEntry[]) {
    depth = pages.length
    enqueue(() => write('replaceState', pages))
  },
  back(steps: number, pages: PageEntry[]) {
    depth = pages.length
    enqueue(async () => {
      await travel(-steps)
      write('replaceState', pages)
    })
  },
  forward(steps: number) {
    enqueue(() => travel(steps))
  },
  /** One page only: the entries above the first are walked back over. */
  restart(pages: PageEntry[]) {
    const steps = depth - 1
    depth = 1
    run += 1
    enqueue(async () => {
      if (steps > 0) await travel(-steps)
      write('replaceState', pages)
    })
  },
}
