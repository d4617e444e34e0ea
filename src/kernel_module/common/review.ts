import { computed } from 'vue'
import { getSystemInfoSync } from '@/phone/device'
import { getStorage, setStorage } from '@/phone/storage'
import { config } from './config'

/** A store's reviewer looks at the app on an iPhone: there is nothing for sale, and what is sold does not play. */
export const isReviewedOnIos = computed(() => config.checkStatus && getSystemInfoSync().platform === 'ios')

const LAST_ANSWER = 'checkStatus'

/** The gateway says only after the first page whether the app is in review: it begins with what held last time. */
export function recallReview(): void {
  config.checkStatus = getStorage(LAST_ANSWER) === true
}

/** A build beyond the version that the gateway publishes is in review. An answer without a version says nothing. */
export function decideReview(version: unknown): void {
  const published = parseFloat(String(version))
  if (Number.isNaN(published)) return
  config.checkStatus = config.curVersion > published
  setStorage(LAST_ANSWER, config.checkStatus)
}
