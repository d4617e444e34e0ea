/**
 * The page stack: at most ten pages, and covered pages stay alive. The stack changes at once; the browser's history
 * follows asynchronously (`history.ts`).
 */
import { computed, shallowReactive, shallowRef, watch } from 'vue'
import { noteOpening } from '../hastyTaps'
import { pauseAll } from '../soundFocus'
import { parseAddress } from './address'
import { countLayers, isBackTaken } from './back'
import { pageHistory, type PageEntry } from './history'
import { createHooks } from './hooks'
import type { OpenPage, PageOptions, PageSource, PageTarget } from './types'

const MOST_PAGES = 10

interface StackSettings {
  /** the page at a path; undefined if it is not in the page table */
  find: (path: string) => PageSource | undefined
  /** which page an address from outside opens, for example the login first */
  admit?: (target: { route: string; query: PageOptions }) => {
    route: string
    query?: Record<string, unknown>
  }
  /** opens if the address names no page; only here does "back" leave the app */
  entry: string
}

export type StackMove = 'push' | 'pop' | 'replace' | 'none'

const pages = shallowReactive<OpenPage[]>([])
export const lastMove = shallowRef<StackMove>('none')
/** from the first to the one on top */
export const openPages: readonly OpenPage[] = pages
export const topPage = computed(() => pages.at(-1))

/** For a layer that closes when another page opens. Returns the function that stops watching. */
export const onPageChange = (close: () => void) => watch(topPage, () => close(), { flush: 'sync' })

let settings: StackSettings = { find: () => undefined, entry: '' }
let lastId = 0

const asPath = (route: string) => (route.startsWith('/') ? route : `/${route}`)

function asOptions(query: Record<string, unknown> = {}): PageOptions {
  const options: PageOptions = {}
  for (const [key, value] of Object.entries(query)) {
    if (value === undefined || value === null) continue
    options[key] = typeof value === 'object' ? JSON.stringify(value) : String(value)
  }
  return options
}

function createPage(
  route: string,
  options: PageOptions,
  animation = '',
  id = ++lastId,
): OpenPage | undefined {
  const path = asPath(route)
  const source = settings.find(path)
  if (!source) {
    console.warn('no such page', path)
    return undefined
  }
  lastId = Math.max(lastId, id)
  return shallowReactive({
    id,
    route: path.slice(1),
    options,
    animation,
    source,
    hooks: createHooks(),
    awake: false,
  })
}

function pageFor(target: PageTarget): OpenPage | undefined {
  const { route, options } = target.url
    ? parseAddress(target.url)
    : { route: target.route ?? '', options: asOptions(target.query) }
  return createPage(route, options, target.animationType)
}

const entries = (): PageEntry[] => pages.map(({ id, route, options }) => ({ id, route, options }))

/** Replaces the stack and runs the hooks of the pages that this affects. */
function change(move: StackMove, next: OpenPage[]): void {
  const before = topPage.value
  const removed = pages.filter((page) => !next.includes(page))
  lastMove.value = move
  if (move === 'push') noteOpening()
  pageHistory.layer(false)
  if (before && next.includes(before) && next[next.length - 1] !== before) before.hooks.run('hide')
  for (const page of removed.toReversed()) page.hooks.run('unload')
  pages.splice(0, pages.length, ...next)
  const after = topPage.value
  if (!after) return
  if (after !== before) pauseAll()
  after.awake = true
  // A new page runs its "show" hook once it is mounted. A covered one runs it now.
  if (after !== before && after.hooks.mounted) showAgain(after)
}

const outdated = new WeakSet<OpenPage>()

function showAgain(page: OpenPage): void {
  page.hooks.run('show')
  // Wait, because the header's back button reloads the page itself right after this.
  queueMicrotask(() => outdated.has(page) && reloadPage(page))
}

/** Marks a page as out of date. It reloads when the user returns to it. */
export function reloadWhenShown(page: OpenPage): void {
  outdated.add(page)
}

/** For an action that changes what other pages show. */
export function reloadAllWhenShown(): void {
  pages.forEach(reloadWhenShown)
}

/** The same, but also reloads the visible page at once. Resolves when it has loaded. */
export function reloadAll(): Promise<unknown> {
  reloadAllWhenShown()
  return reloadPage(topPage.value)
}

/** Continues after an action, unless the user has left its page. Then their current page reloads to show the change. */
export function leadOnFrom(page: OpenPage | undefined, next: () => unknown): void {
  if (topPage.value === page) next()
  else reloadPage(topPage.value)
}

/**
 * Puts a page on top. If too many are open, it closes the oldest one above the first page, and returns false. It never
 * closes the top page, which may be waiting for a choice on the new one.
 */
function add(page: OpenPage): boolean {
  const hasRoom = pages.length < MOST_PAGES
  change('push', [...(hasRoom ? pages : pages.toSpliced(1, 1)), page])
  return hasRoom
}

function open(page: OpenPage | undefined): void {
  if (!page) return
  if (add(page)) pageHistory.push(entries())
  else pageHistory.replace(entries())
}

export function navigateTo(target: PageTarget): void {
  open(pageFor(target))
}

/** Opens an address like a link from outside, with the login first if the page needs it. */
export function openAddress(address: string): void {
  open(pageAt(address))
}

export function redirectTo(target: PageTarget): void {
  const page = pageFor(target)
  if (!page) return
  change('replace', [...pages.slice(0, -1), page])
  pageHistory.replace(entries())
}

export function reLaunch(target: PageTarget): void {
  const page = pageFor(target)
  if (!page) return
  const above = pages.length - 1
  change('none', [page])
  pageHistory.restart(above, entries())
}

/** There is no native tab bar: a tab's page is the only one on the stack. */
export const switchTab = reLaunch

let leave = (): void => {}

/** Sets what "back" does on the first page, which can't be closed. */
export function onLeaveApp(quit: () => void): void {
  leave = quit
}

/** A page that a link or notification has opened has none below it. "Back" then opens the app's first page. */
function leaveLastPage(): void {
  if (`/${topPage.value?.route}` === settings.entry) leave()
  else reLaunch({ route: settings.entry })
}

export function navigateBack({ delta = 1, success }: { delta?: number; success?: () => void } = {}): void {
  const steps = Math.min(Math.max(delta, 1), pages.length - 1)
  if (steps < 1) leaveLastPage()
  else {
    change('pop', pages.slice(0, -steps))
    pageHistory.back(steps, entries())
  }
  success?.()
}

/** Loads the page's data again. */
export async function reloadPage(page: OpenPage | undefined): Promise<void> {
  if (!page) return
  outdated.delete(page)
  await page.hooks.runAll('reload')
}

/** Adds to the options of the page below, which reads them whenever it loads again. */
export function addToPageBelow(query: Record<string, unknown>): void {
  Object.assign(pages.at(-2)?.options ?? {}, asOptions(query))
}

/** Changes an option of an open page, or removes it, so that reloading the app opens the page with the new value. */
export function changeOption(page: OpenPage, name: string, value?: string): void {
  if (value === undefined) delete page.options[name]
  else page.options[name] = value
  pageHistory.replace(entries())
}

export function pageScrollTo({ scrollTop, duration = 300 }: { scrollTop: number; duration?: number }): void {
  topPage.value?.scroller?.scrollTo({ top: scrollTop, behavior: duration ? 'smooth' : 'auto' })
}

/** Call this when the device's back key is pressed. */
export function pressBack(): void {
  if (!isBackTaken(topPage.value)) navigateBack()
}

/**
 * With only one page open, the browser's "back" would leave the app, so an open layer gets a history entry of its own.
 * This runs after the render: when one layer replaces another, the entry stays.
 */
watch(
  [topPage, () => (pages.length === 1 ? countLayers(topPage.value) : 0)],
  ([, layers]) => pageHistory.layer(layers > 0),
  { flush: 'post' },
)

/** The page that an address opens, or the one that has to come first. */
function pageAt(address: string): OpenPage | undefined {
  const { route, options } = parseAddress(address)
  const wanted = { route: route.length > 1 ? asPath(route) : settings.entry, query: options }
  return pageFor(settings.admit?.(wanted) ?? wanted)
}

/** Opens an address that the user typed or followed. The browser has already added its history entry. */
function openFromAddress(address: string): void {
  const page = pageAt(address)
  if (page && add(page)) pageHistory.replace(entries())
  // Remove the browser's entry. With one too many, a later "back" would seem to do nothing.
  else pageHistory.back(1, entries())
}

/** The pages of a history entry. Those that were closed are created again. */
function pagesOf(kept: PageEntry[]): OpenPage[] {
  return kept
    .map(
      ({ id, route, options }) => pages.find((page) => page.id === id) ?? createPage(route, options, '', id),
    )
    .filter((page) => page !== undefined)
}

/** The user moved in the browser's history: open the pages of that entry. */
function follow(kept: PageEntry[] | undefined, address: string): void {
  if (!kept) return openFromAddress(address)
  const steps = pages.length - kept.length
  if (steps <= 0) return change('push', pagesOf(kept))
  let isTaken = false
  // Queue this first: the handler of "back" may open another page at once.
  pageHistory.forward(() => (isTaken ? steps : 0))
  isTaken = isBackTaken(topPage.value)
  if (isTaken) return
  change('pop', pages.slice(0, kept.length))
  // The entry may name a page that `add` has closed since.
  pageHistory.replace(entries())
}

/** Sets the app's pages. From then on, `preloadPage` works. */
export function providePages(given: StackSettings): void {
  settings = given
}

export async function preloadPage(address: string): Promise<void> {
  const { route } = parseAddress(address.replace(/^#/, ''))
  // If it fails, opening the page tries again and shows the error.
  await settings
    .find(asPath(route))
    ?.load()
    .catch(() => {})
}

/** Opens the pages from before a reload, or else the page in the address, or else the app's first page. */
export function startPages(): void {
  const { kept = [], address } = pageHistory.start(follow, pressBack)
  const page = pageAt(address) ?? pageFor({ route: settings.entry })
  const restored = pagesOf(kept)
  // The address is the top page's. If it now opens another page, the session has ended meanwhile.
  if (page && page.route === restored.at(-1)?.route) return change('none', restored)
  if (page) change('none', [page])
  pageHistory.restart(Math.max(kept.length - 1, 0), entries())
}

if (typeof document !== 'undefined') {
  document.addEventListener('visibilitychange', () => {
    topPage.value?.hooks.run(document.hidden ? 'hide' : 'show')
    if (document.hidden) pauseAll()
  })
}
