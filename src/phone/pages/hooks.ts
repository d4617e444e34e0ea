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
        // A handler that throws must not stop the others or the page stack.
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

/** The page's scroll position, which can also be set. */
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

/** Selector of the page's frame, for teleporting an element out of a part that clips or moves. */
export function usePageFrame(): string {
  return `[data-page="${usePageRecord().id}"]`
}

/**
 * The options that the page was opened with, available in its setup. The page's name sets their type; a component of
 * several pages names them all.
 */
export function usePageOptions<Page extends keyof OptionsByPage>(..._pages: Page[]): OptionsByPage[Page] {
  return usePageRecord().options as OptionsByPage[Page]
}

/** Runs once, before the first render, with the options that the page was opened with. To load data, see `usePage`. */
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

/** Like `onShareAppMessage`, for a page that shares one record. It can't be shared until the record is there. */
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

/** Called before "back" leaves the page. Return true if you have handled it. */
export function onBackPress(handler: () => boolean): void {
  onScopeDispose(interceptBack(handler, usePageRecord()))
}
