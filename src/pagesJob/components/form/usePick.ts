import { onScopeDispose } from 'vue'
import { $store } from '@/kernel_module/store'
import { onShow } from '@/phone/pages'

/**
 * For a form that has something chosen on a page of its own. The store keeps what was chosen last, wherever that was:
 * only what is chosen between opening the page and coming back is meant for this form, and that counts even where the
 * store has held the same before.
 *
 *   const listen = usePick('selectCityName', (name) => (values.city = name))
 */
export function usePick(action: 'selectCityName' | 'selectExpectTag', take: (picked: string) => void) {
  let stop = () => {}
  onShow(() => stop())
  onScopeDispose(() => stop())

  return function listen(): void {
    stop()
    stop = $store.root.$onAction(({ name, args }) => {
      if (name === action) take(String(args[0]))
    })
  }
}
