import type { RouteKey } from '@/kernel_module/common/routes'

/** What a banner leads to, by its link type. */
export const routeMap: Record<string, RouteKey> = {
  2001: 'ShopDetails',
  2002: 'BOOKDETAIL',
  2003: 'COMMODITYDETAILS',
  2004: 'JOBDETAIL',
}
