import { GENERAL, templatePop } from '@/components/share-module/templatePop'
import { globel } from '@/kernel_module/api/globel'
import { REG_TYPE_ROUTER } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'

export interface SharedItem {
  id?: string
  /** how it is sold */
  type?: number | string
  distributionShareShowImg?: string
}

/** Whatever is sold in the mall, with its own page. */
export default templatePop<SharedItem>({
  tabs: GENERAL,
  regType: 0,
  hidesVideo: true,
  picture: ({ distributionShareShowImg }) => distributionShareShowImg,
  page: ({ id, type }) => ({
    route: REG_TYPE_ROUTER[String(type)]?.router ?? $mRoutesConfig.DYNAMICDETSIL,
    query: { recommendId: $store.user.userInfo.id, id },
  }),
  poster: ({ id }) => ({ url: globel.getRanPoster, data: { productId: id }, type: 'job', jobId: id }),
})
