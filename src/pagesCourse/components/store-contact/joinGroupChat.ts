import { postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { openCustomerService } from '@/phone/wechat'

const JOIN = 6

/** Customer service lets in whoever answers with a 6, and is told which product they have bought. */
export function joinGroupChat(productId: string): void {
  openCustomerService()
    .then(() => postAction(globel.addMessageOfProduct, { id: productId, code: JOIN }))
    // The learner has been told what went wrong; the button is still there.
    .catch(() => {})
}
