import { getAction, underOverlay } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Path } from '@/kernel_module/api/path'
import { usePage } from '@/kernel_module/tools/pages/page'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { usePageList } from '@/kernel_module/tools/pages/pageList'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { showToast } from '@/phone/screen'

/** What somebody is helped with, who has helped, and what moves it on. */
export function useHelpRecord(id: string) {
  const record = usePageContent(() => getAction(globel.getHelp, { id }))
  const helps = usePageList((at) => getAction(globel.getHelpers, { id, ...at }))
  usePage({ loads: [record, helps] })

  const { isSending, run } = useSending()

  /** On a bad line it may have arrived though no answer came: whatever becomes of it, the page shows how things are. */
  const send = (path: Path | string, thanks: string) =>
    run(async () => {
      try {
        await underOverlay(getAction(path, { id }))
        showToast({ title: thanks })
      } finally {
        await Promise.all([record.refresh(), helps.refresh()])
      }
    })

  return {
    record,
    helps,
    isSending,
    help: (thanks: string) => send(globel.addHelp, thanks),
    askRefund: () => send(globel.returnHelpMoney, '退款申请成功'),
  }
}
