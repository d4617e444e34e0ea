import { getAction, underOverlay } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Path } from '@/kernel_module/api/path'
import type { HelpRecord } from '@/kernel_module/api/paths'
import { logFault } from '@/kernel_module/tools/failure'
import { usePage } from '@/kernel_module/tools/pages/page'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { usePageList } from '@/kernel_module/tools/pages/pageList'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { isYes } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

/** The learner can apply for the refund. */
const REFUNDABLE = '4'

/** A help record, the friends who have helped, and the actions on it. */
export function useHelpRecord(id: string) {
  const record = usePageContent(() => getAction(globel.getHelp, { id }))
  const helps = usePageList((at) => getAction(globel.getHelpers, { id, ...at }), { isWidened: true })
  // Friends help while the learner is on another page.
  usePage({ loads: [record, helps], everyShow: true })

  const show = () => Promise.all([record.refresh(), helps.refresh()])
  const { isSending, run } = useSending(undefined, {
    failed(reason) {
      logFault('help could not be sent', reason)
      void show()
    },
  })

  /** `isSo` tells from the record whether the backend has processed the request. */
  function send(path: Path | string, thanks: string, isSo: (now: HelpRecord) => boolean) {
    const thank = () => {
      showToast({ title: thanks })
      return show()
    }
    const isProcessed = async () => {
      const now = await getAction(globel.getHelp, { id })
      return !!now && isSo(now)
    }
    return run(() => underOverlay(getAction(path, { id })), thank, { isProcessed })
  }

  return {
    record,
    helps,
    isSending,
    help: (thanks: string) => send(globel.addHelp, thanks, ({ helperStatus }) => isYes(helperStatus)),
    // If the school checks refunds by hand, the status isn't "paid back" yet, but another one.
    askRefund: () =>
      send(globel.returnHelpMoney, '退款申请成功', ({ returnStatus }) => String(returnStatus) !== REFUNDABLE),
  }
}
