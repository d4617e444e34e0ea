import { getStorage } from '@/phone/storage'

/** Whether the first launch's notice has been agreed to. Until then nothing is reported of whoever uses the app. */
export const hasConsent = (): boolean => getStorage('agreement') === '1'
