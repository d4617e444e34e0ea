/**
 * The page stack: at most ten pages, covered pages stay alive, the browser's history follows.
 * The stack changes at once; the history catches up behind it (`history.ts`).
 */
import { computed, shallowReactive, shallowRef, watch } from 'vue'
import { pauseAll } from '../soundFocus'
import { parseAddress } from './address'
import { countLayers, isBackTaken } from './back'
import { pageHistory, type PageEntry } from './history'
import { createHooks } from './hooks'
import type { OpenPage, PageOptions, PageSource, PageTarget } from './types'

export const MOST_PAGES = 10

interface StackSettings {
  /** what opens under a path, or nothing when the path is not in the page table */
  find: (path: string) => PageSource | undefined
  /** where an address that came from outside really leads (login first, for one) */
  admit?: (target: { route: string; query: PageOptions }) => {
    route: string
    query?: Record<string, unknown>
  }
  /** opens when no address names a page; only from here does "back" leave the app */
  entry: string
}

export type StackMove = 'push' | 'pop' | 'replace' | 'none'

const pages = shallowReactive<OpenPage[]>([])
export const lastMove = shallowRef<StackMove>('none')
export const openPages = pages
export const topPage = computed(() => pages.at(-1))

/** For what lies over a page and closes with it. Returns the call that stops watching. */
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

/** Puts the new stack in place and tells the pages what it means for them. */
function change(move: StackMove, next: OpenPage[]): void {
  const before = topPage.value
  const removed = pages.filter((page) => !next.includes(page))
  lastMove.value = move
  pageHistory.layer(false)
  if (before && next.includes(before) && next[next.length - 1] !== before) before.hooks.run('hide')
  for (const page of removed.toReversed()) page.hooks.run('unload')
  pages.splice(0, pages.length, ...next)
  const after = topPage.value
  if (!after) return
  if (after !== before) pauseAll()
  after.awake = true
  // A new page shows itself once it is mounted; one that was covered shows now.
  if (after !== before && after.hooks.mounted) showAgain(after)
}

const outdated = new WeakSet<OpenPage>()

function showAgain(page: OpenPage): void {
  page.hooks.run('show')
  // The header's back loads it by itself, right after this.
  queueMicrotask(() => outdated.has(page) && reloadPage(page))
}

/** What the page shows has changed: it loads again when somebody comes back to it, whichever way. */
export function reloadWhenShown(page: OpenPage): void {
  outdated.add(page)
}

/** For what somebody has done that other pages tell of, too. */
export function reloadAllWhenShown(): void {
  pages.forEach(reloadWhenShown)
}

/** The same, where the page in sight tells of it as well. */
export function reloadAll(): void {
  reloadAllWhenShown()
  reloadPage(topPage.value)
}

/** Leads on from a page. Who has left it meanwhile stays where they are, and sees there what has changed. */
export function leadOnFrom(page: OpenPage | undefined, next: () => unknown): void {
  if (topPage.value === page) next()
  else reloadPage(topPage.value)
}

export function getCurrentPages(): OpenPage[] {
  return [...pages]
}

/** Puts a page on top. When no more may be open, it takes the place of the last one; then the answer is false. */
function add(page: OpenPage): boolean {
  const hasRoom = pages.length < MOST_PAGES
  change(hasRoom ? 'push' : 'replace', [...pages.slice(0, MOST_PAGES - 1), page])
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

/** Opens an address like a link that came from outside: what has to come first, a login for one, does. */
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

/** The app has no native tab bar: a tab page is the only page on the stack. */
export const switchTab = reLaunch

let leave = (): void => {}

/** What "back" on the first page does; a browser has nothing to quit. */
export function onLeaveApp(quit: () => void): void {
  leave = quit
}

/** A page that a link or a notice opened has none below it: from there, "back" leads to the app's first page. */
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

/** The page loads again what it loaded when it was opened. */
export function reloadPage(page: OpenPage | undefined): void {
  if (!page) return
  outdated.delete(page)
  void page.hooks.runAll('reload')
}

/** Hands something to the page below: it stays among that page's options, for whenever it loads again. */
export function addToPageBelow(query: Record<string, unknown>): void {
  Object.assign(pages.at(-2)?.options ?? {}, asOptions(query))
}

/** The page has gone on from what it was opened with: a reload opens it with this instead, or without. */
export function changeOption(page: OpenPage, name: string, value?: string): void {
  if (value === undefined) delete page.options[name]
  else page.options[name] = value
  pageHistory.replace(entries())
}

export function pageScrollTo({ scrollTop, duration = 300 }: { scrollTop: number; duration?: number }): void {
  topPage.value?.scroller?.scrollTo({ top: scrollTop, behavior: duration ? 'smooth' : 'auto' })
}

/** The device's back key. */
export function pressBack(): void {
  if (!isBackTaken(topPage.value)) navigateBack()
}

/**
 * With one page open, the browser could only leave the app: what "back" closes first gets an entry of its own. It stays
 * where one layer makes room for another in the same moment: hence after the drawing.
 */
watch(
  [topPage, () => (pages.length === 1 ? countLayers(topPage.value) : 0)],
  ([, layers]) => pageHistory.layer(layers > 0),
  { flush: 'post' },
)

/** Where an address leads: the page itself, or the one that has to come before it. */
function pageAt(address: string): OpenPage | undefined {
  const { route, options } = parseAddress(address)
  const wanted = { route: route.length > 1 ? asPath(route) : settings.entry, query: options }
  return pageFor(settings.admit?.(wanted) ?? wanted)
}

/** The browser has already made the history entry for an address that was typed or followed. */
function openFromAddress(address: string): void {
  const page = pageAt(address)
  if (page && add(page)) pageHistory.replace(entries())
  // As many entries as pages: with one too many, a later "back" would seem to do nothing.
  else pageHistory.back(1, entries())
}

/** The pages of a history entry; those that are gone are made anew. */
function pagesOf(kept: PageEntry[]): OpenPage[] {
  return kept
    .map(
      ({ id, route, options }) => pages.find((page) => page.id === id) ?? createPage(route, options, '', id),
    )
    .filter((page) => page !== undefined)
}

/** The browser moved in its history: bring the stack to the pages of that entry. */
function follow(kept: PageEntry[] | undefined, address: string): void {
  if (!kept) return openFromAddress(address)
  const steps = pages.length - kept.length
  if (steps <= 0) return change('push', pagesOf(kept))
  let isTaken = false
  // First in line: whoever takes the "back" may go on to another page at once.
  pageHistory.forward(() => (isTaken ? steps : 0))
  isTaken = isBackTaken(topPage.value)
  if (!isTaken) change('pop', pagesOf(kept))
}

/** Tells the stack of the app's pages: from then on their code can be fetched ahead. */
export function providePages(given: StackSettings): void {
  settings = given
}

export async function preloadPage(address: string): Promise<void> {
  const { route } = parseAddress(address.replace(/^#/, ''))
  // Who opens the page asks again, and hears of what is wrong.
  await settings
    .find(asPath(route))
    ?.load()
    .catch(() => {})
}

/** Opens the first page: those that were open before a reload, else the one the address names, else the entry. */
export function startPages(): void {
  const { kept = [], address } = pageHistory.start(follow, pressBack)
  const page = pageAt(address) ?? pageFor({ route: settings.entry })
  const restored = pagesOf(kept)
  // The address is the top page's. Where it leads elsewhere now, the session has ended meanwhile.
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
