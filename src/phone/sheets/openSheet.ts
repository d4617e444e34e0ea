import { createApp, h, ref, type Component, type InjectionKey, type Ref } from 'vue'
import { appFrame } from '../frame'
import { interceptBack, onPageChange, topPage } from '../pages'

/** What `PhoneSheet` needs to know about the sheet in it. */
export interface SheetState {
  isOpen: Ref<boolean>
  dismiss: () => void
  remove: () => void
}

export const SHEET: InjectionKey<SheetState> = Symbol('sheet')

type SheetComponent<Props, Answer> = new () => { $props: Props & { onAnswer?: (answer: Answer) => unknown } }

/**
 * Shows a sheet above all pages and resolves to what it emits as "answer". "Back" or a tap beside the sheet closes it
 * without an answer, and so does opening another page, unless `isOfApp` is set.
 */
export async function openSheet<Props extends object, Answer>(
  load: () => Promise<{ default: SheetComponent<Props, Answer> }>,
  props: NoInfer<Props>,
  { isOfApp = false } = {},
): Promise<Answer | undefined> {
  const page = topPage.value
  const { default: sheet } = await load()
  if (topPage.value !== page && !isOfApp) return undefined
  return new Promise((resolve) => {
    const isOpen = ref(true)
    const host = document.createElement('div')
    // Fixed elements of the sheet stay inside this box. It lies above the pages and below toasts and dialogs.
    host.style.cssText = 'position:absolute;inset:0;z-index:1000;container-type:size'

    function close(answer?: Answer) {
      if (!isOpen.value) return
      isOpen.value = false
      stopWatching?.()
      release()
      resolve(answer)
    }
    const stopWatching = isOfApp ? undefined : onPageChange(close)
    const release = interceptBack(() => {
      close()
      return true
    })
    const app = createApp({ render: () => h(sheet as Component, { ...props, onAnswer: close }) })
    app.provide(SHEET, {
      isOpen,
      dismiss: () => close(),
      remove() {
        app.unmount()
        host.remove()
      },
    })
    appFrame().append(host)
    app.mount(host)
  })
}
