import { openProduct } from '@/components/product-list/products'
import { openLinkedPage } from '@/kernel_module/utils/linkedPage'
import { isJson } from '@/kernel_module/utils/util'

export interface Banner {
  bannerUrl: string
  /** a product's type code, or the code of a page that the banner names itself */
  relationType?: string | number
  /** the product, or the named page's query as JSON text */
  relationId?: string
  relationUrl?: string
}

const NAMED_PAGE = '2009'

/** The named page's query has to be readable, unless the page is worth opening without it. */
export function openBanner(
  { relationType, relationId = '', relationUrl }: Banner,
  { needsQuery = true } = {},
): void {
  const type = String(relationType)
  if (type !== NAMED_PAGE) return openProduct({ relationType: type, relationId })
  openLinkedPage(relationUrl, needsQuery || isJson(relationId) ? relationId : '{}')
}
