import { onScopeDispose } from 'vue'
import { $store } from '@/kernel_module/store'
import { onShow } from '@/phone/pages'

/**
 * For a form field that is chosen on another page. The store keeps the last choice from any page, so this takes only a
 * choice made between opening that page and coming back, even if the value is the same as before.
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
