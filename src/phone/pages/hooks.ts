import { inject, onBeforeMount, onScopeDispose, toValue, type InjectionKey, type MaybeRefOrGetter } from 'vue'
import { interceptBack } from './back'
import type { HookName, HookTypes, OpenPage, OptionsByPage, PageHooks, PageOptions } from './types'

export function createHooks(): PageHooks {
  const handlers = new Map<HookName, Set<(...args: never[]) => unknown>>()
  return {
    mounted: false,
    add(name, handler) {
      const known = handlers.get(name) ?? new Set()
      handlers.set(name, known.add(handler))
      return () => known.delete(handler)
    },
    has: (name) => !!handlers.get(name)?.size,
    run(name, ...args) {
      let answer: unknown
      for (const handler of Array.from(handlers.get(name) ?? [])) {
        // A part of a page that fails must not keep the others, or the page stack, from going on.
        try {
          answer = (handler as (...args: unknown[]) => unknown)(...args) || answer
        } catch (error) {
          console.error(`page hook "${name}" failed`, error)
        }
      }
      return answer as never
    },
    runAll: (name) =>
      Promise.allSettled(
        Array.from(handlers.get(name) ?? [], async (handler) => (handler as () => unknown)()),
      ),
  }
}

export const PAGE: InjectionKey<OpenPage> = Symbol('page')

export function usePageRecord(): OpenPage {
  const page = inject(PAGE)
  if (!page) throw new Error('Page hooks only work inside a page')
  return page
}

/** Where the page is scrolled to; can be set. */
export function usePageScroll() {
  const page = usePageRecord()
  return {
    get top() {
      return page.scroller?.scrollTop ?? 0
    },
    set top(top: number) {
      page.scroller?.scrollTo({ top })
    },
  }
}

/** Selector of the page's frame, for what has to leave a part of the page that clips or moves. */
export function usePageFrame(): string {
  return `[data-page="${usePageRecord().id}"]`
}

/**
 * The options the page was opened with; readable as soon as its setup runs. The page's name gives them their types; a
 * part of several pages names them all.
 */
export function usePageOptions<Page extends keyof OptionsByPage>(..._pages: Page[]): OptionsByPage[Page] {
  return usePageRecord().options as OptionsByPage[Page]
}

/** Runs once, before the first drawing, with the options the page was opened with. What a page loads: `usePage`. */
export function onLoad(handler: (options: PageOptions) => unknown): void {
  const { options } = usePageRecord()
  onBeforeMount(() => handler(options))
}

const hook =
  <N extends HookName>(name: N) =>
  (handler: HookTypes[N]): void => {
    onScopeDispose(usePageRecord().hooks.add(name, handler))
  }

export const onReload = hook('reload')
export const onReady = hook('ready')
export const onShow = hook('show')
export const onHide = hook('hide')
export const onUnload = hook('unload')
export const onPullDownRefresh = hook('pullDown')
export const onReachBottom = hook('reachBottom')
export const onPageScroll = hook('scroll')
export const onShareAppMessage = hook('share')

const onShared = hook('shared')

/** The same for a page that shares one record: as long as there is none, it offers nothing to share. */
export function onShareOf<Shared>(
  shared: MaybeRefOrGetter<Shared | null | undefined>,
  describe: (shared: Shared) => ReturnType<HookTypes['share']>,
): void {
  onShared(() => !!toValue(shared))
  onShareAppMessage(() => {
    const found = toValue(shared)
    return found ? describe(found) : undefined
  })
}

/** Asked before "back" leaves the page; true: it has been dealt with. */
export function onBackPress(handler: () => boolean): void {
  onScopeDispose(interceptBack(handler, usePageRecord()))
}
