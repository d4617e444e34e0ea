import { openProduct } from '@/components/product-list/products'
import type { Banner } from '@/kernel_module/api/paths'
import { openLinkedPage } from '@/kernel_module/utils/linkedPage'
import { isJson } from '@/kernel_module/utils/util'

const NAMED_PAGE = '2009'

/** Opens a banner's page. With `needsQuery`, a page whose query can't be parsed doesn't open. */
export function openBanner(
  { relationType, relationId = '', relationUrl }: Banner,
  { needsQuery = true } = {},
): void {
  const type = String(relationType)
  if (type !== NAMED_PAGE) return openProduct({ relationType: type, relationId })
  openLinkedPage(relationUrl, needsQuery || isJson(relationId) ? relationId : '{}')
}
