/**
 * The page stack: at most ten pages, covered pages stay alive, the browser's history follows.
 * The stack changes at once; the history catches up behind it (`history.ts`).
 */
import { computed, shallowReactive, shallowRef } from 'vue'
import { parseAddress } from './address'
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
  /** opens when no address names a page */
  entry: string
}

export type StackMove = 'push' | 'pop' | 'replace' | 'none'

const pages = shallowReactive<OpenPage[]>([])
export const lastMove = shallowRef<StackMove>('none')
export const openPages = pages
export const topPage = computed(() => pages[pages.length - 1])

let settings: StackSettings = { find: () => undefined, entry: '' }
let lastId = 0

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
  const path = route.startsWith('/') ? route : `/${route}`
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
    loadHandlers: [],
    awake: true,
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
  if (before && next.includes(before) && next[next.length - 1] !== before) before.hooks.run('hide')
  for (const page of removed.toReversed()) page.hooks.run('unload')
  pages.splice(0, pages.length, ...next)
  const after = topPage.value
  if (!after) return
  after.awake = true
  // A new page shows itself once it is mounted; one that was covered shows now.
  if (after !== before && after.hooks.mounted) after.hooks.run('show')
}

export function getCurrentPages(): OpenPage[] {
  return [...pages]
}

export function navigateTo(target: PageTarget): void {
  if (pages.length >= MOST_PAGES) return redirectTo(target)
  const page = pageFor(target)
  if (!page) return
  change('push', [...pages, page])
  pageHistory.push(entries())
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
  change('none', [page])
  pageHistory.restart(entries())
}

/** There is no native tab bar: a tab page is the only page on the stack. */
export const switchTab = reLaunch

export function navigateBack({ delta = 1, success }: { delta?: number; success?: () => void } = {}): void {
  const steps = Math.min(delta, pages.length - 1)
  if (steps < 1) return leave()
  change('pop', pages.slice(0, -steps))
  pageHistory.back(steps, entries())
  success?.()
}

/** Runs the page's last load handler again, as it was opened. */
export function reloadPage(page: OpenPage | undefined): void {
  page?.loadHandlers[page.loadHandlers.length - 1]?.(page.options)
}

export function pageScrollTo({ scrollTop, duration = 300 }: { scrollTop: number; duration?: number }): void {
  topPage.value?.scroller?.scrollTo({ top: scrollTop, behavior: duration ? 'smooth' : 'auto' })
}

let leave = (): void => {}

/** What "back" on the first page does; a browser has nothing to quit. */
export function onLeaveApp(quit: () => void): void {
  leave = quit
}

const backHandlers: (() => boolean)[] = []

/** A sheet above the pages closes on "back" before any page does. Returns the call that ends it. */
export function interceptBack(handler: () => boolean): () => void {
  backHandlers.push(handler)
  return () => {
    const at = backHandlers.indexOf(handler)
    if (at >= 0) backHandlers.splice(at, 1)
  }
}

function backIsTaken(): boolean {
  return backHandlers.toReversed().some((handler) => handler()) || !!topPage.value?.hooks.run('backPress')
}

/** The device's back key. */
export function pressBack(): void {
  if (!backIsTaken()) navigateBack()
}

/** The browser has already made the history entry for an address that was typed or followed. */
function openFromAddress(address: string): void {
  const { route, options } = parseAddress(address)
  const wanted = { route: route.length > 1 ? route : settings.entry, query: options }
  const page =
    pageFor(settings.admit?.(wanted) ?? wanted) ??
    (pages.length ? undefined : pageFor({ route: settings.entry }))
  if (page) change(pages.length ? 'push' : 'none', [...pages.slice(0, MOST_PAGES - 1), page])
  pageHistory.replace(entries())
}

/** The browser moved in its history: bring the stack to the pages of that entry. */
function follow(kept: PageEntry[] | undefined, address: string): void {
  if (!kept) return openFromAddress(address)
  const isBack = kept.length < pages.length
  if (isBack && backIsTaken()) return pageHistory.forward(pages.length - kept.length)
  const next = kept
    .map(
      (entry) =>
        pages.find(({ id }) => id === entry.id) ?? createPage(entry.route, entry.options, '', entry.id),
    )
    .filter((page) => page !== undefined)
  change(isBack ? 'pop' : 'push', next)
}

/** Opens the first page: those that were open before a reload, else the one the address names, else the entry. */
export function startPages(given: StackSettings): void {
  settings = given
  const { kept, address } = pageHistory.start(follow)
  const restored = (kept ?? []).map(({ id, route, options }) => createPage(route, options, '', id))
  const alive = restored.filter((page) => page !== undefined)
  const top = alive[alive.length - 1]
  const wanted = top && { route: `/${top.route}`, query: top.options }
  if (!wanted || (settings.admit?.(wanted) ?? wanted).route !== wanted.route) return openFromAddress(address)
  for (const page of alive.slice(0, -1)) page.awake = false
  change('none', alive)
}

if (typeof document !== 'undefined') {
  document.addEventListener('visibilitychange', () => {
    topPage.value?.hooks.run(document.hidden ? 'hide' : 'show')
  })
}
