import type { RouteKey } from '@/kernel_module/common/routes'

/** The page that a banner opens, by link type. */
export const routeMap: Record<string, RouteKey> = {
  2001: 'ShopDetails',
  2002: 'BOOKDETAIL',
  2003: 'COMMODITYDETAILS',
  2004: 'JOBDETAIL',
}
