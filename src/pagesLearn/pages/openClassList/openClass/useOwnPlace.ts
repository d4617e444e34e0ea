import { useDocumentVisibility } from '@vueuse/core'
import { ref, shallowRef, watch } from 'vue'
import { getLocalAddress } from '@/kernel_module/api/address'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { isPlaceClosed, type Position } from '@/phone/place'

/** As a sign-in is sent; an unknown place is empty, not somewhere else. */
type OwnPlace = { address: string } & { [Field in keyof Position]: number | null }

/** Where the learner is, for a sign-in. They can sign in without it, too. */
export function useOwnPlace() {
  const begin = useLatest()
  const place = shallowRef<OwnPlace>({ address: '', latitude: null, longitude: null })
  const isLocating = ref(false)
  /** The phone keeps the place from the app. */
  const isClosed = ref(false)

  /** Whatever fails, the last place known stays. */
  async function locate(): Promise<void> {
    const isLatest = begin()
    isLocating.value = true
    const found = await getLocalAddress().catch(() => undefined)
    const isRefused = !found && (await isPlaceClosed())
    if (!isLatest()) return
    isLocating.value = false
    isClosed.value = isRefused
    if (found) place.value = found
  }

  // Back from the phone's settings.
  watch(useDocumentVisibility(), (visibility) => {
    if (visibility === 'visible' && isClosed.value) void locate()
  })

  return { place, isLocating, isClosed, locate }
}
