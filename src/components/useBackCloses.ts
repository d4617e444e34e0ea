import { onScopeDispose, watch } from 'vue'
import { interceptBack, usePageRecord } from '@/phone/pages'

/** While a layer is open, "back" closes it instead of leaving the page. */
export function useBackCloses(isOpen: () => boolean, close: () => void): void {
  const page = usePageRecord()
  let release: (() => void) | undefined

  function closeFirst() {
    close()
    return true
  }

  watch(
    isOpen,
    (open) => {
      release?.()
      release = open ? interceptBack(closeFirst, page) : undefined
    },
    { immediate: true },
  )
  onScopeDispose(() => release?.())
}
