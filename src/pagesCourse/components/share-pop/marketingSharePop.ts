/*
 * Configures the shared popup template for a product: the item passed in supplies the picture, the
 * page link and the data for the poster request.
 */
import { GENERAL, templatePop } from '@/components/share-module/templatePop'
import { globel } from '@/kernel_module/api/globel'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { pageOfContent } from '@/kernel_module/utils/linkedPage'

export interface SharedItem {
  id?: string
  /** kind of sale */
  type?: number | string
  distributionShareShowImg?: string
}

/** Shares any product of the mall, with a link to its own page. */
export default templatePop<SharedItem>({
  tabs: GENERAL,
  regType: 0,
  hidesVideo: true,
  picture: ({ distributionShareShowImg }) => distributionShareShowImg,
  page({ id, type = '' }) {
    // Without a content page for this type, the link falls back to the detail route with the bare
    // id.
    const { route, query } = pageOfContent(type, id) ?? { route: $mRoutesConfig.DYNAMICDETSIL, query: { id } }
    // `query` is spread last, so a `recommendId` of its own would win.
    return { route, query: { recommendId: $store.user.userInfo.id, ...query } }
  },
  poster: ({ id }) => ({ url: globel.getRanPoster, data: { productId: id }, type: 'job', jobId: id }),
})
