import { getAction, postJson, underOverlay } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { FormAnswerRecord, FormButtonRecord } from '@/kernel_module/api/paths'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $goto, $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { useFormStore } from '@/kernel_module/store/modules/form'
import { whileAwaited } from '@/kernel_module/tools/pages/latest'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { bus } from '@/phone/bus'
import { showModal, showToast } from '@/phone/screen'
import { keptAnswers } from './keptAnswers'

const thank = () => showToast({ title: '提交成功', icon: 'success' })

/** All answers, or `undefined` if one is missing. */
function completeAnswers(): FormAnswerRecord[] | undefined {
  // Include the word that the user is still composing: on some phones, a tap on a button doesn't move the focus.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  const { submitData, submitDataIds, awaitedIds } = useFormStore()
  const answers = submitDataIds.map((key) => submitData[key])
  const isComplete = !awaitedIds.length && answers.every(({ componentsAnswer }) => componentsAnswer)
  return isComplete ? (answers as FormAnswerRecord[]) : undefined
}

/** The gateway returns no earlier answers, so the app can't check whether these have arrived. */
const LOST = '没有收到结果，问卷可能已经提交成功。填写的内容已为您保留，请不要急于重复提交。'

interface Sender {
  formId: string
  /** the order that the questionnaire belongs to */
  orderId?: string
}

/** Sends the questionnaire, and opens what its button names. */
export function useSubmission(
  target: () => Promise<FormButtonRecord | undefined>,
  { formId, orderId }: Sender,
) {
  const kept = keptAnswers(formId, orderId)
  const { isSending, run } = useSending({ whereToLook: LOST }, { mark: kept.mark })

  /** A user who has left the page meanwhile (`isAwaited`) only gets a toast. */
  async function leadOn(isAwaited: () => boolean, productId?: string) {
    const { relationId, relationType } = (await target()) ?? {}
    if (relationId && Number(relationType) === REG_TYPE.shop) {
      // Reading the product unlocks it for the user. The answers are saved even if that fails.
      await getAction(withId(globel.getMktProduct, (!orderId && productId) || relationId)).catch(() => {})
      thank()
      if (orderId && isAwaited()) $mRouter.reLaunch({ route: $mRoutesConfig.PERSON })
    } else if (!isAwaited()) {
      thank()
    } else if (relationId) {
      thank()
      $goto(Number(relationType) === REG_TYPE.coupon ? 'DISCOUNT' : 'JOB_RECRUITREADDETAIL', {
        id: relationId,
      })
    } else if (orderId) {
      thank()
    } else {
      await showModal({ content: '提交成功！', showCancel: false })
      if (isAwaited()) $mRouter.reLaunch({ route: $mRoutesConfig.PAGE_HOME })
    }
  }

  /** Resolves to whether the answers have arrived. */
  async function submit(): Promise<boolean> {
    const answers = completeAnswers()
    if (!answers) {
      useFormStore().isChecked = true
      showToast({ title: '请填写完整问卷' })
      return false
    }
    if (isSending.value) return false
    bus.emit('submitComment')
    const records = orderId ? answers.map((answer) => ({ ...answer, recordId: orderId })) : answers
    const isAwaited = whileAwaited()
    let isProcessed = false
    await run(
      () => underOverlay(postJson(globel.saveStuQuestionnaire, records)),
      (saved) => {
        isProcessed = true
        kept.remove()
        return leadOn(isAwaited, saved?.relationId)
      },
    )
    return isProcessed
  }

  return { isSending, submit }
}
