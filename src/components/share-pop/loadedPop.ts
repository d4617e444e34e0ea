import { defineComponent, h, nextTick, shallowRef, type Component } from 'vue'
import { whileAwaited } from '@/kernel_module/tools/pages/latest'
import { log } from '@/kernel_module/tools/log'
import { showToast } from '@/phone/screen'

interface Pop {
  open(...what: never[]): unknown
  close(): unknown
}

type PopComponent = new (...args: never[]) => Pop

/**
 * A pop-up whose code comes with the first tap, so that a page is no larger by what it can share:
 * `const SharePop = loadedPop(() => import('…'))`, then by its ref: `open()`, `close()`. The ref must not be called `sharePop`, which the tag would mean then.
 */
export function loadedPop<Given extends PopComponent>(load: () => Promise<{ default: Given }>): Given {
  const host = defineComponent({
    inheritAttrs: false,
    setup(_props, { attrs, expose }) {
      const loaded = shallowRef<Component>()
      const pop = shallowRef<Pop>()

      async function open(...what: never[]) {
        // Once loaded, the pop-up itself decides whether another tap gives up what the first one began.
        const isAwaited = pop.value ? () => true : whileAwaited()
        try {
          loaded.value ??= (await load()).default as unknown as Component
        } catch (error) {
          log.warn('pop-up not loaded', error)
          return showToast({ title: '加载失败，请重试' })
        }
        await nextTick()
        if (!isAwaited()) return
        pop.value?.open(...what)
      }
      expose({ open, close: () => pop.value?.close() })

      return () => loaded.value && h(loaded.value, { ...attrs, ref: pop })
    },
  })
  return host as unknown as Given
}
