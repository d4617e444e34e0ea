import { computed, watch, type ComputedRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ProductClass, ProductComment, ProductDetail } from '@/kernel_module/api/paths'
import { saCommonFunc, saContainBase } from '@/kernel_module/lib/track'
import { useDwell } from '@/kernel_module/tools/pages/dwell'
import { usePage } from '@/kernel_module/tools/pages/page'
import { usePageContent, type PageContent } from '@/kernel_module/tools/pages/pageContent'
import { usePageList, type PageList } from '@/kernel_module/tools/pages/pageList'
import { pageShare, type SharedPage } from '@/kernel_module/utils/share/shareLink'
import { isYes } from '@/kernel_module/utils/util'
import { useBus } from '@/phone/bus'
import { onShareOf, usePageOptions } from '@/phone/pages'

/** What the controls of such a page are called in the reports of taps. */
interface ControlNames {
  tab: string
  share: string
  trial: string
}

export interface DetailSettings<T extends ProductDetail> {
  /** `again` goes with the call: there is a record to read, so a failure needs no words */
  load: (id: string, again: { isSilent: boolean }) => Promise<T | null>
  /** the code under which it is shared */
  regType: number
  /** a meeting has no classes */
  hasCatalogue?: boolean
  commentsPerPage?: number
  /** how often the time on the page is reported, in ms; 0: only when it is left */
  dwellEvery?: number
  /** how that time is reported: as it is, or with the user's data also before there is a product */
  reportDwell?: typeof saCommonFunc | typeof saContainBase
  /** what is reported of it beside the usual */
  tracked?: (product: T) => Record<string, unknown>
  /** of the classes with a free lesson, the one that "免费试听" opens */
  freeClass?: 'first' | 'last' | 'none'
  controls?: Partial<ControlNames>
  /** what its link says beside the usual, or in its place */
  shared?: (product: T) => SharedPage
}

export interface ProductDetailState<T extends ProductDetail> {
  id: string
  regType: number
  product: PageContent<T | null>
  hasCatalogue: boolean
  catalogue: PageContent<ProductClass[]>
  /** "" where no class has a free lesson */
  freeClassesId: ComputedRef<string>
  comments: PageList<ProductComment>
  controls: ControlNames
}

const trackedOf = ({ type, id, name, domain, originalPrice }: ProductDetail) => ({
  protype: type,
  proid: id,
  proname: name,
  domain,
  orprice: originalPrice,
})

/** All that a page of something sold does besides showing it: it loads, reports, and can be shared. */
export function useProductDetail<T extends ProductDetail>({
  load,
  regType,
  hasCatalogue = true,
  commentsPerPage = 5,
  dwellEvery,
  reportDwell = saCommonFunc,
  tracked,
  freeClass = 'first',
  controls,
  shared,
}: DetailSettings<T>): ProductDetailState<T> {
  const { id = '' } = usePageOptions(
    'ShopDetails',
    'COURSEDETAIL',
    'productDetails',
    'SALEDETAIL',
    'FRIENDSHELP',
    'PUZZLEPIECEDETAIL',
    'DISTRIBUTION',
  )

  const product: PageContent<T | null> = usePageContent(() => load(id, { isSilent: !!product.data.value }))
  const catalogue = usePageContent(() => getAction(globel.getmktCatalog, { productId: id }), { empty: [] })
  const comments: PageList<ProductComment> = usePageList(
    (at) => getAction(globel.getmktComment, { productId: id, total: comments.total.value, ...at }),
    {
      size: commentsPerPage,
      rowKey: ({ commenter, createTime, content }) => [commenter, createTime, content].join(),
    },
  )

  const freeClassesId = computed(() => {
    if (freeClass === 'none') return ''
    const free = (catalogue.data.value ?? []).filter(({ haveFreeSchedule }) => isYes(haveFreeSchedule))
    return free.at(freeClass === 'first' ? 0 : -1)?.id ?? ''
  })

  /** One record for all reports: the first adds who looks, and the later ones say so, too. */
  let report: Record<string, unknown> = {}
  let isCounted = false
  const dwell = useDwell((duration) => {
    report.duration = duration
    reportDwell('pro_duration', report)
  }, dwellEvery)
  const trackShare = () => saContainBase('pro_share', report)
  useBus('shareShop', () => dwell.isRunning() && trackShare())

  watch(product.data, (found) => {
    if (!found) return
    report = { ...report, ...trackedOf(found), ...tracked?.(found) }
    if (isCounted) return
    isCounted = true
    saContainBase('pro_watch', report)
    if (hasCatalogue) void catalogue.refresh()
  })

  function begin() {
    isCounted = false
    dwell.begin()
  }
  usePage({ loads: [begin, product, comments] })

  onShareOf(product.data, (found) => {
    trackShare()
    const { name: title, coverImgUrl: imageUrl } = found
    return pageShare({ title, imageUrl, regType, relationId: found.id, ...shared?.(found) })
  })

  return {
    id,
    regType,
    product,
    hasCatalogue,
    catalogue,
    freeClassesId,
    comments,
    controls: { tab: 'shopTab', share: 'shopShare', trial: 'shopHome', ...controls },
  }
}
