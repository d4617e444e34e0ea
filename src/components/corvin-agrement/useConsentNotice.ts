import { computed, ref, watch } from 'vue'
import { signingIn } from '@/components/form/signingIn'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { quitApp } from '@/phone/device'
import { topPage } from '@/phone/pages'

const { agreement, userAgreement, messageProtection, privacyGuide } = $mRoutesConfig
/** The user can read these pages before giving consent. */
const documents: string[] = [agreement, userAgreement, messageProtection, privacyGuide]

/** Asks for consent at the first launch, above any page. Without consent, the app quits. */
export function useConsentNotice() {
  /** Kept outside the store: the end of a session resets that, although the user hasn't answered. */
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
    // This consent also counts for signing in.
    signingIn.isAgreed = isAgreed
    $store.root.setAgreement(isAgreed ? '1' : '0')
    $store.root.setAlertAgree(false)
    if (!isAgreed) void quitApp()
  }

  return { serviceModal, corvinClick }
}
