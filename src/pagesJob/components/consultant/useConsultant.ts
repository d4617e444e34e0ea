/*
 * Loads one consultant record, from the backend if it has one, otherwise from the teacher in the
 * store, and gives null if both are empty.
 */
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Consultant } from '@/kernel_module/api/paths'
import { $store } from '@/kernel_module/store'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { validatenull } from '@/kernel_module/utils/util'

/** The learner's job consultant, or else the teacher on the home page's card. */
export const useConsultant = () =>
  usePageContent(async (): Promise<Consultant | null> => {
    const consultant = await getAction(globel.getConsultant)
    if (!validatenull(consultant)) return consultant
    const { teacherInfo } = $store.user
    if (validatenull(teacherInfo)) return null
    // The store uses other field names; the copies follow the spread so that they override any
    // `name` or `mobile` in it.
    return { ...teacherInfo, name: teacherInfo.teacherName, mobile: teacherInfo.telphone }
  })
