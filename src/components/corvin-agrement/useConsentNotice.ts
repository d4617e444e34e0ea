import { computed, ref, watch } from 'vue'
import { signingIn } from '@/components/form/signingIn'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { quitApp } from '@/phone/device'
import { topPage } from '@/phone/pages'

const { agreement, userAgreement, messageProtection, privacyGuide } = $mRoutesConfig
/** What the consent is about can be read before it is given. */
const documents: string[] = [agreement, userAgreement, messageProtection, privacyGuide]

/** The first launch asks for consent, above whichever page it opened; without it the app ends. */
export function useConsentNotice() {
  /** Of its own: a session that ends meanwhile empties the store, but answers nothing. */
  const isAsked = ref(false)
  const serviceModal = computed(() => isAsked.value && !documents.includes(`/${topPage.value?.route}`))

  watch(
    () => $store.root.alertAgree,
    (isRaised) => {
      if (isRaised && $store.root.agreement === '0') isAsked.value = true
    },
  )

  function corvinClick(choice: 'agrementCorvin' | 'unagrementCorvin'): void {
    const isAgreed = choice === 'agrementCorvin'
    isAsked.value = false
    // Who agrees here need not do it again to sign in.
    signingIn.isAgreed = isAgreed
    $store.root.setAgreement(isAgreed ? '1' : '0')
    $store.root.setAlertAgree(false)
    if (!isAgreed) void quitApp()
  }

  return { serviceModal, corvinClick }
}
