import { promiseTimeout } from '@vueuse/core'
import { $mRouter } from '@/kernel_module/common/router'
import { topPage } from '@/phone/pages'
import { showToast } from '@/phone/screen'

/**
 * Says that it is done, then closes the page, unless the learner was quicker. A form that waits for it can't be sent
 * a second time.
 */
export async function closeWithThanks(
  title: string,
  { duration = 1000, close = () => $mRouter.back() } = {},
): Promise<void> {
  const page = topPage.value
  showToast({ title, icon: 'success', duration })
  await promiseTimeout(duration)
  if (topPage.value === page) close()
}
