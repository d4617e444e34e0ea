export type PageOptions = Record<string, string>

/** The options of each page, by the page's name. Pages are added by declaration merging. */
export interface OptionsByPage {}

/** How to load a page's code, and what is known about the page before that. */
export interface PageSource {
  load: () => Promise<unknown>
  title?: string
  canPullDown?: boolean
  isLandscape?: boolean
  /** turns with the phone, and takes the whole width of a desktop window */
  canTurn?: boolean
}

export interface ShareContent {
  title: string
  imageUrl?: string
  path?: string
}

export interface HookTypes {
  /** loads the page's data again */
  reload: () => unknown
  show: () => unknown
  hide: () => unknown
  ready: () => unknown
  unload: () => unknown
  pullDown: () => unknown
  reachBottom: () => unknown
  scroll: (position: { scrollTop: number }) => unknown
  share: () => ShareContent | undefined
  /** whether there is something to share yet; pages without this hook can always be shared */
  shared: () => boolean
}

export type HookName = keyof HookTypes

export interface PageHooks {
  mounted: boolean
  add<N extends HookName>(name: N, handler: HookTypes[N]): () => void
  has(name: HookName): boolean
  /** runs every handler and returns the last truthy result */
  run<N extends HookName>(name: N, ...args: Parameters<HookTypes[N]>): ReturnType<HookTypes[N]> | undefined
  /** runs every handler and waits for all of them */
  runAll(name: 'reload' | 'pullDown'): Promise<unknown>
}

export interface OpenPage {
  id: number
  /** without a leading "/" */
  route: string
  options: PageOptions
  animation: string
  source: PageSource
  hooks: PageHooks
  /** the page's name for the user, from its header or its first heading */
  title?: string
  /** the element that scrolls, once the page is mounted */
  scroller?: HTMLElement
  /** false for covered pages after a reload, until the user returns to them */
  awake: boolean
}

export interface PageTarget {
  route?: string
  query?: Record<string, unknown>
  /** an address instead of `route` and `query`; its values are passed on as they are */
  url?: string
  animationType?: string
}
