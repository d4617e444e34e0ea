import { computed } from 'vue'
import { getSystemInfoSync } from '@/phone/device'
import { config } from './config'

/** A store's reviewer looks at the app on an iPhone: there is nothing for sale, and what is sold does not play. */
export const isReviewedOnIos = computed(() => config.checkStatus && getSystemInfoSync().platform === 'ios')
