import { REG_TYPE_ROUTER } from '@/kernel_module/common/baseInfo'
import { $mRouter } from '@/kernel_module/common/router'

/** A product as the catalogue lists it. */
export interface ProductEntry {
  /** how it is sold: a code of `SOLD_AS` */
  relationType: string
  relationId: string
  relationName: string
  coverImgUrl?: string
  briefIntro?: string
  orderNum?: number | string
}

/** The ways of selling that a product may name, and what stands on its cover. */
export const SOLD_AS: Record<string, string | undefined> = {
  2001: '',
  2003: '拼团',
  2004: '秒杀',
  2005: '线下活动',
  2006: '好友助力',
  2012: '分销',
}

/** Opens the product's own page. What is sold in no known way has none. */
export function openProduct({
  relationType,
  relationId,
}: {
  relationType: string
  relationId: string
}): void {
  const page = relationType in SOLD_AS ? REG_TYPE_ROUTER[relationType] : undefined
  if (page) $mRouter.push({ route: page.router, query: { [page.idName]: relationId } })
}
