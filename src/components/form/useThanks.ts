import { $mRouter } from '@/kernel_module/common/router'
import { leadOnFrom, reloadAllWhenShown, usePageRecord } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { pause } from '@/phone/timing'

/**
 * For a page that closes after its form was sent: `done: () => closeWithThanks('提交成功')`. It shows a toast and goes
 * back, unless the user has left the page by then. The form can't be sent again while it waits. All open pages reload when
 * the user returns to them.
 */
export function useThanks() {
  const page = usePageRecord()

  return async function closeWithThanks(
    title: string,
    { wait = 1000, close = () => $mRouter.back() } = {},
  ): Promise<void> {
    showToast({ title, icon: 'success' })
    reloadAllWhenShown()
    if (wait) await pause(wait)
    leadOnFrom(page, close)
  }
}
