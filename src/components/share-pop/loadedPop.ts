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
 * A pop-up whose chunk loads on the first tap, so that it doesn't make the page's chunk larger:
 *
 *   const SharePop = loadedPop(() => import('…'))
 *
 * Call `open()` and `close()` on its ref. Don't name the ref `sharePop`: the tag would then mean the ref.
 */
export function loadedPop<Given extends PopComponent>(load: () => Promise<{ default: Given }>): Given {
  const host = defineComponent({
    inheritAttrs: false,
    setup(_props, { attrs, expose }) {
      const loaded = shallowRef<Component>()
      const pop = shallowRef<Pop>()

      async function open(...what: never[]) {
        // Once loaded, the pop-up itself decides whether a second tap cancels the first.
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
