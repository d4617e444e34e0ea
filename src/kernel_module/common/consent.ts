import { getStorage } from '@/phone/storage'

/** Whether the user has agreed to the first notice. Until then, nothing may be reported. */
export const hasConsent = (): boolean => getStorage('agreement') === '1'
