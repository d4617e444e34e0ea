import { $mRouter } from '@/kernel_module/common/router'
import { leadOnFrom, usePageRecord } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { pause } from '@/phone/timing'

/**
 * For a page that closes when its form has been sent: `done: () => closeWithThanks('提交成功')`. It says that it is done
 * and goes back; who has left meanwhile stays, and sees what has changed. A form that waits for it can't be sent a second
 * time.
 */
export function useThanks() {
  const page = usePageRecord()

  return async function closeWithThanks(
    title: string,
    { wait = 1000, close = () => $mRouter.back() } = {},
  ): Promise<void> {
    showToast({ title, icon: 'success' })
    if (wait) await pause(wait)
    leadOnFrom(page, close)
  }
}
