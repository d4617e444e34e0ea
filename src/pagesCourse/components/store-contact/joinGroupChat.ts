import { postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { openCustomerService } from '@/phone/wechat'

const JOIN = 6

/** Opens customer service, where the learner replies "6" to join the group chat, and tells the backend the product. */
export function joinGroupChat(productId: string): void {
  openCustomerService()
    .then(() => postAction(globel.addMessageOfProduct, { id: productId, code: JOIN }))
    // A toast has already told the learner what went wrong.
    .catch(() => {})
}
