import { useDocumentVisibility } from '@vueuse/core'
import { ref, shallowRef, watch } from 'vue'
import { getLocalAddress } from '@/kernel_module/api/address'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { isPlaceClosed, type Position } from '@/phone/place'

/** The fields of a sign-in. An unknown location is empty, not 0/0. */
type OwnPlace = { address: string } & { [Field in keyof Position]: number | null }

/** The learner's location for a sign-in, which also works without it. */
export function useOwnPlace() {
  const begin = useLatest()
  const place = shallowRef<OwnPlace>({ address: '', latitude: null, longitude: null })
  const isLocating = ref(false)
  /** The app has no permission for the location. */
  const isClosed = ref(false)

  /** If this fails, the last known location stays. */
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

  // The learner may have changed the permission in the phone's settings.
  watch(useDocumentVisibility(), (visibility) => {
    if (visibility === 'visible' && isClosed.value) void locate()
  })

  return { place, isLocating, isClosed, locate }
}
