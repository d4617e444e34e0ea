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

/** The refund can be applied for. */
const REFUNDABLE = '4'

/** What somebody is helped with, who has helped, and what moves it on. */
export function useHelpRecord(id: string) {
  const record = usePageContent(() => getAction(globel.getHelp, { id }))
  const helps = usePageList((at) => getAction(globel.getHelpers, { id, ...at }))
  // Friends help meanwhile.
  usePage({ loads: [record, helps], everyShow: true })

  const show = () => Promise.all([record.refresh(), helps.refresh()])
  const { isSending, run } = useSending(undefined, {
    failed(reason) {
      logFault('help could not be sent', reason)
      void show()
    },
  })

  /** `isSo`: the record tells that it has arrived. */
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
    // Schools that look at each refund first answer something else than "paid back" meanwhile.
    askRefund: () =>
      send(globel.returnHelpMoney, '退款申请成功', ({ returnStatus }) => String(returnStatus) !== REFUNDABLE),
  }
}
