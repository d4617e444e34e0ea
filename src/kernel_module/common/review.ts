import { computed } from 'vue'
import { getSystemInfoSync } from '@/phone/device'
import { getStorage, setStorage } from '@/phone/storage'
import { config } from './config'

/** True while an app store reviews the iPhone app: then nothing is for sale, and bought content doesn't play. */
export const isInIosReview = computed(() => config.checkStatus && getSystemInfoSync().platform === 'ios')

const LAST_ANSWER = 'checkStatus'

/** Restores the last known review mode, because the gateway's response only arrives after the first page. */
export function recallReview(): void {
  config.checkStatus = getStorage(LAST_ANSWER) === true
}

/** A build newer than the version that the gateway publishes is in review. Ignores responses without a version. */
export function decideReview(version: unknown): void {
  const published = parseFloat(String(version))
  if (Number.isNaN(published)) return
  config.checkStatus = config.curVersion > published
  setStorage(LAST_ANSWER, config.checkStatus)
}
