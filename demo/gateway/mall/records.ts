import type { Org } from '../../school/orgs'
import type { Product } from '../../school/products'

/** A product as searches and recommendations show it. */
export const productItem = (org: Org, product: Product) => ({
  id: product.id,
  type: product.type,
  name: product.name,
  coverUrl: product.cover,
  discountPrice: product.price,
  originalPrice: product.originalPrice,
  orderNum: product.sold,
  address: product.soldAs === 'offline' ? org.address : '',
  ...product.period,
})
