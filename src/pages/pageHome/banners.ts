import { openProduct } from '@/components/product-list/products'
import type { Banner } from '@/kernel_module/api/paths'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { openLinkedPage } from '@/kernel_module/utils/linkedPage'
import { isJson } from '@/kernel_module/utils/util'

/** Opens a banner's page. With `needsQuery`, a page whose query can't be parsed doesn't open. */
export function openBanner(
  { relationType, relationId = '', relationUrl }: Banner,
  { needsQuery = true } = {},
): void {
  const type = String(relationType)
  if (Number(type) !== REG_TYPE.linkedPage) return openProduct({ relationType: type, relationId })
  openLinkedPage(relationUrl, needsQuery || isJson(relationId) ? relationId : '{}')
}
