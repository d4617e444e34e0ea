/*
 * Decides what a tap on a class card does: nothing, a toast, an offer to extend an expired class,
 * the caller's own way of opening it, or a web page. `openClass` checks the conditions in order
 * and the first match wins. Classes that aren't ordinary end in `openOnWeb`, which asks the
 * backend for an address and opens it only if one comes back.
 */
import { postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ClassCardRecord } from '@/kernel_module/api/paths'
import { config } from '@/kernel_module/common/config'
import { $goto } from '@/kernel_module/common/router'
import { $store } from '@/kernel_module/store'
import { lookUp } from '@/kernel_module/tools/pages/lookUp'
import { isYes, pack } from '@/kernel_module/utils/util'
import { showModal, showToast } from '@/phone/screen'

/** The number 0 means an empty field, but the text "0" means a question bank. */
export const isOrdinary = ({ attrType }: ClassCardRecord): boolean => !attrType

const QUESTION_BANK = '0'
const OUTSIDE = '1'

async function extendClass({ suitId, planclassesId }: ClassCardRecord) {
  if (!suitId) return showToast({ title: '该课程已过期' })
  const { confirm } = await showModal({
    title: '提示',
    content: '课程已到期，您可以使用新的课程码延期本课程?',
  })
  if (confirm) $goto('COURSECODE', { planclassesId })
}

/**
 * The keys are text, so after `String(attrType)` both 1 and '1' find the same entry. A value such
 * as '7' finds none, and nothing opens.
 */
const addresses: Record<string, (ids: object) => Promise<string | null | undefined>> = {
  [QUESTION_BANK]: (ids) => postAction(globel.getExamSubjectsUrl, ids),
  [OUTSIDE]: async (ids) => (await postAction(globel.authServerCostAcc, ids))?.next_url,
}

export async function openOnWeb({ classesId, planclassesId, className, attrType }: ClassCardRecord) {
  const { stuId } = $store.user.userInfo
  const ask = addresses[String(attrType)]
  const url = ask && (await lookUp(ask({ classesId, planclassesId, stuId })))
  if (url) $goto('WEB_VIEW', { url: pack(url), title: className })
}

/** Handles a tap on a class card. `openOrdinary` opens the classes that the app itself shows. */
export async function openClass(item: ClassCardRecord, openOrdinary: () => void): Promise<void> {
  if (config.checkStatus || item.classesType) return
  // Must come before the checks of `attrType`, or an expired question bank would still open.
  if (Number(item.status) === 2) return extendClass(item)
  if (isYes(item.isTrialClass) && String(item.attrType) === OUTSIDE) {
    return showToast({ title: '该课程暂不支持体验' })
  }
  if (isOrdinary(item)) return openOrdinary()
  return openOnWeb(item)
}
