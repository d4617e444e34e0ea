import { postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { config } from '@/kernel_module/common/config'
import { $store } from '@/kernel_module/store'
import { whileAwaited } from '@/kernel_module/tools/latest'
import { $goto } from '@/kernel_module/tools/page'
import { showModal, showToast } from '@/phone/screen'

/** A code that the gateway sends as number or as text. */
type Code = string | number | null

export interface ClassCardRecord {
  id?: string
  classesId?: string
  planclassesId?: string
  className?: string
  classesName?: string
  cover?: string
  lecturerId?: string
  lecturerName?: string
  lecturerPhoto?: string
  photo?: string
  /** 2: expired */
  status?: Code
  /** Set for a class of a course-code package: another code extends it. */
  suitId?: Code
  /** 1: a trial class */
  isTrialClass?: Code
  /** Empty: a class of the platform; "0": question bank; "1": another service. Both open on the web. */
  attrType?: Code
  /** Set: the card only shows. */
  classesType?: Code
  scheduleNum?: number
  startedOrFinishedScheduleCount?: number
}

/** The number 0 is an empty field here, the text "0" a kind. */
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

const addresses: Record<string, (ids: object) => Promise<string | undefined>> = {
  [QUESTION_BANK]: (ids) => postAction<string>(globel.getExamSubjectsUrl, ids),
  [OUTSIDE]: async (ids) => (await postAction<{ next_url?: string }>(globel.authServerCostAcc, ids)).next_url,
}

export async function openOnWeb({ classesId, planclassesId, className, attrType }: ClassCardRecord) {
  const isAwaited = whileAwaited()
  const { stuId } = $store.user.userInfo
  // The request layer has told the learner why there is no address.
  const url = await addresses[String(attrType)]?.({ classesId, planclassesId, stuId }).catch(() => undefined)
  if (url && isAwaited()) $goto('WEB_VIEW', { url: encodeURIComponent(url), title: className })
}

/** What a tap on a class card does; where a class of the platform leads is the card's. */
export async function openClass(item: ClassCardRecord, openOrdinary: () => void): Promise<void> {
  if (config.checkStatus || item.classesType) return
  if (Number(item.status) === 2) return extendClass(item)
  if (Number(item.isTrialClass) === 1 && String(item.attrType) === OUTSIDE) {
    return showToast({ title: '该课程暂不支持体验' })
  }
  if (isOrdinary(item)) return openOrdinary()
  return openOnWeb(item)
}
