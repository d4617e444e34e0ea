import { defineComponent, h, nextTick, shallowRef, type Component } from 'vue'
import { log } from '@/kernel_module/tools/log'
import { showToast } from '@/phone/screen'

interface Pop {
  open(): unknown
  close(): unknown
}

type PopComponent<Props> = new () => { $props: Props } & Pop

/**
 * A pop-up whose code comes with the first tap, so that a page is no larger by what it can share:
 * `const SharePop = loadedPop(() => import('…'))`, then by its ref: `open()`, `close()`.
 */
export function loadedPop<Props>(load: () => Promise<{ default: PopComponent<Props> }>) {
  const host = defineComponent({
    inheritAttrs: false,
    setup(_props, { attrs, expose }) {
      const loaded = shallowRef<Component>()
      const pop = shallowRef<Pop>()

      async function open() {
        try {
          loaded.value ??= (await load()).default as Component
        } catch (error) {
          log.warn('pop-up not loaded', error)
          return showToast({ title: '加载失败，请重试' })
        }
        await nextTick()
        pop.value?.open()
      }
      expose({ open, close: () => pop.value?.close() })

      return () => loaded.value && h(loaded.value, { ...attrs, ref: pop })
    },
  })
  return host as unknown as PopComponent<Props>
}
