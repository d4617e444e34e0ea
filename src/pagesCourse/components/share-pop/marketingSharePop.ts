import { GENERAL, templatePop } from '@/components/share-module/templatePop'
import { globel } from '@/kernel_module/api/globel'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'

export interface SharedItem {
  id?: string
  /** how it is sold */
  type?: number | string
  distributionShareShowImg?: string
}

const pages: Record<string, string | undefined> = {
  2001: $mRoutesConfig.ShopDetails,
  2003: $mRoutesConfig.PUZZLEPIECEDETAIL,
  2004: $mRoutesConfig.SALEDETAIL,
  2005: $mRoutesConfig.PRODUCTdETAILS,
  2006: $mRoutesConfig.FRIENDSHELP,
  2012: $mRoutesConfig.DISTRIBUTION,
}

/** Whatever is sold in the mall, with its own page. */
export default templatePop<SharedItem>({
  tabs: GENERAL,
  regType: 0,
  hidesVideo: true,
  picture: ({ distributionShareShowImg }) => distributionShareShowImg,
  page: ({ id, type }) => ({
    route: pages[String(type)] ?? $mRoutesConfig.DYNAMICDETSIL,
    query: { recommendId: $store.user.userInfo.id, id },
  }),
  poster: ({ id }) => ({ url: globel.getRanPoster, data: { productId: id }, type: 'job', jobId: id }),
})
