import { postAction, underOverlay } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { repeatable } from '@/kernel_module/tools/calls/sendOnce'
import { showToast } from '@/phone/screen'
import { hasCustomerService, openCustomerService } from '@/phone/wechat'

const JOIN = 6

/** Returns a function that asks the school to add the buyer of a product to its group chat. */
export function useGroupChat() {
  const { run } = useSending(repeatable)

  return (productId: string): Promise<void> => {
    const isInChat =
      hasCustomerService() &&
      openCustomerService().then(
        () => true,
        () => false,
      )
    return run(
      () => underOverlay(postAction(globel.addMessageOfProduct, { id: productId, code: JOIN })),
      async () => (await isInChat) || showToast({ title: '已发送入群申请' }),
    )
  }
}
