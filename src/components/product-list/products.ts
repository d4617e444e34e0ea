import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { openContent } from '@/kernel_module/utils/linkedPage'
import { pack } from '@/kernel_module/utils/util'

interface WayOfSelling {
  /** label on the product's cover */
  label?: string
  /** a longer label, where there is room */
  activity?: string
  /** cheaper for a limited time, or for friends */
  isDeal?: boolean
}

export const SOLD_AS: Record<string, WayOfSelling | undefined> = {
  [REG_TYPE.shop]: {},
  [REG_TYPE.puzzlePiece]: { label: '拼团', activity: '拼团抢购', isDeal: true },
  [REG_TYPE.sale]: { label: '秒杀', activity: '限时秒杀', isDeal: true },
  [REG_TYPE.offline]: { label: '线下活动', activity: '线下活动' },
  [REG_TYPE.friendsHelp]: { label: '好友助力', activity: '好友助力', isDeal: true },
  [REG_TYPE.distribution]: { label: '分销', activity: '分销活动' },
}

/** Opens the product's page. Unknown types have none. */
export function openProduct({
  relationType,
  relationId,
}: {
  relationType: string
  relationId: string
}): void {
  if (SOLD_AS[relationType]) openContent(relationType, relationId)
}

interface Bought {
  id: string
  name?: string
  cover?: string
  type?: number | string
  /** the amount that was paid; if unknown, the price is used */
  payMoney?: number | string
  originalPrice?: number | string
  discountPrice?: number | string
}

/** Opens the form where a buyer reviews the product. */
export function openCommentForm({ name = '', cover = '', ...product }: Bought): void {
  const [title, img] = [name, cover].map(pack)
  $mRouter.push({ route: $mRoutesConfig.POSTCOMENT, query: { ...product, title, img } })
}
