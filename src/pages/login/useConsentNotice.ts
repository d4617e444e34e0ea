/*
 * Links the stored consent to the dialog: showing the page raises `alertAgree` while `agreement`
 * is '0', and the watcher turns that into `serviceModal`.
 */
import { ref, watch, type Ref } from 'vue'
import { $store } from '@/kernel_module/store'
import { quitApp } from '@/phone/device'
import { onShow } from '@/phone/pages'

/** The first launch asks for consent before anything else; without it the app ends. */
export function useConsentNotice(isAgreed: Ref<boolean>) {
  const serviceModal = ref(false)

  watch(
    () => $store.root.alertAgree,
    (isAsked) => {
      serviceModal.value = isAsked && $store.root.agreement === '0'
    },
  )
  onShow(() => {
    if ($store.root.agreement === '0') $store.root.setAlertAgree(true)
  })

  function corvinClick(choice: 'agrementCorvin' | 'unagrementCorvin'): void {
    isAgreed.value = choice === 'agrementCorvin'
    // A refusal stores '0', the value that `onShow` checks, so showing the page again repeats the
    // question.
    $store.root.setAgreement(isAgreed.value ? '1' : '0')
    $store.root.setAlertAgree(false)
    if (!isAgreed.value) void quitApp()
  }

  return { serviceModal, corvinClick }
}
