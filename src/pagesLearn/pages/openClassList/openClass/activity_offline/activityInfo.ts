import { unpackRecord } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'

/** A lesson in a classroom, as the page that opened it knows it. */
export interface ActivityInfo {
  scheduleId?: string
  scheduleName?: string
  classesId?: string
  classesName?: string
  planclassesId?: string
}

/** The record travels with the query from page to page. */
export const useActivityInfo = (): ActivityInfo => unpackRecord(usePageOptions().activityInfo) ?? {}
