export type PageOptions = Record<string, string>

/** Which options a page is opened with, by the name of the page. Empty here: the app declares its own pages. */
export interface OptionsByPage {}

/** Where a page's code comes from, and what is known of the page before that has come. */
export interface PageSource {
  load: () => Promise<unknown>
  title?: string
  canPullDown?: boolean
  isLandscape?: boolean
  /** turns with the phone, and takes a desktop window's whole width */
  canTurn?: boolean
}

export interface ShareContent {
  title: string
  imageUrl?: string
  path?: string
}

export interface HookTypes {
  /** the header's back has led here again */
  reload: () => unknown
  show: () => unknown
  hide: () => unknown
  ready: () => unknown
  unload: () => unknown
  pullDown: () => unknown
  reachBottom: () => unknown
  scroll: (position: { scrollTop: number }) => unknown
  share: () => ShareContent | undefined
  /** whether there is something to share by now; for pages that can always be shared there is no such hook */
  shared: () => boolean
}

export type HookName = keyof HookTypes

export interface PageHooks {
  mounted: boolean
  add<N extends HookName>(name: N, handler: HookTypes[N]): () => void
  has(name: HookName): boolean
  /** runs every handler, the last answer that says something counts */
  run<N extends HookName>(name: N, ...args: Parameters<HookTypes[N]>): ReturnType<HookTypes[N]> | undefined
  /** runs every handler and waits until the last one is done */
  runAll(name: 'reload' | 'pullDown'): Promise<unknown>
}

export interface OpenPage {
  id: number
  /** without leading "/" */
  route: string
  options: PageOptions
  animation: string
  source: PageSource
  hooks: PageHooks
  /** its name as people read it: its header's, else that of its first heading */
  title?: string
  /** the box that scrolls, once the page is drawn */
  scroller?: HTMLElement
  /** false for a page below the top after a reload, until somebody comes back to it */
  awake: boolean
}

export interface PageTarget {
  route?: string
  query?: Record<string, unknown>
  /** an address text instead of route and query; its values arrive exactly as written */
  url?: string
  animationType?: string
}
