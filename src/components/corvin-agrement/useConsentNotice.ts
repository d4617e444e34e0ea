import { computed, ref } from 'vue'
import { $store } from '@/kernel_module/store'
import { quitApp } from '@/phone/device'
import { onHide, onShow } from '@/phone/pages'

/** The first launch asks for consent on the first page shown; without it the app ends. */
export function useConsentNotice(onChoice: (isAgreed: boolean) => void = () => {}) {
  const isShown = ref(false)
  const serviceModal = computed(
    () => isShown.value && $store.root.alertAgree && $store.root.agreement === '0',
  )

  onShow(() => {
    isShown.value = true
    if ($store.root.agreement === '0') $store.root.setAlertAgree(true)
  })
  onHide(() => {
    isShown.value = false
  })

  function corvinClick(choice: 'agrementCorvin' | 'unagrementCorvin'): void {
    const isAgreed = choice === 'agrementCorvin'
    onChoice(isAgreed)
    $store.root.setAgreement(isAgreed ? '1' : '0')
    $store.root.setAlertAgree(false)
    if (!isAgreed) void quitApp()
  }

  return { serviceModal, corvinClick }
}
