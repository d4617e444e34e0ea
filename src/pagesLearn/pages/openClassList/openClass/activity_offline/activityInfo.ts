import type { ActivityInfo } from '@/kernel_module/common/pageOptions'
import { unpack } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'

/** The pages pass the record on through their query. */
export const useActivityInfo = (): ActivityInfo =>
  unpack(usePageOptions('ACTIVITY_OFFLINE', 'SIGNIN').activityInfo) ?? {}
