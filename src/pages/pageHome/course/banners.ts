import { openProduct } from '@/components/product-list/products'
import { $mRouter } from '@/kernel_module/common/router'

export interface Banner {
  bannerUrl: string
  /** a product's type code, or the code of a page that the banner names itself */
  relationType?: string
  /** the product, or the named page's query as JSON text */
  relationId?: string
  relationUrl?: string
}

const NAMED_PAGE = '2009'

function readQuery(text = ''): Record<string, unknown> {
  try {
    return (JSON.parse(text) as Record<string, unknown> | null) ?? {}
  } catch {
    return {}
  }
}

export function openBanner({ relationType = '', relationId = '', relationUrl }: Banner): void {
  if (relationType !== NAMED_PAGE) openProduct({ relationType, relationId })
  else if (relationUrl) $mRouter.push({ route: relationUrl, query: readQuery(relationId) })
}
