import { createApp, h, ref, type Component, type InjectionKey, type Ref } from 'vue'
import { appFrame } from '../frame'
import { interceptBack, onPageChange, topPage } from '../pages'

/** What `PhoneSheet` needs of the sheet it frames. */
export interface SheetState {
  isOpen: Ref<boolean>
  dismiss: () => void
  remove: () => void
}

export const SHEET: InjectionKey<SheetState> = Symbol('sheet')

type SheetComponent<Props, Answer> = new () => { $props: Props & { onAnswer?: (answer: Answer) => unknown } }

/**
 * Shows a sheet above all pages and answers with what it emits as "answer". Without an answer it is closed by "back", by
 * a tap beside it, and when another page opens, unless it is the app's own.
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
    // A sheet has a box of its own for what it fixes to the screen; above the pages, below toasts and dialogs.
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
