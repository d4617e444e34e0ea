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
import { isNo } from '@/kernel_module/utils/util'
import { useBus } from '@/phone/bus'
import { onShareOf, usePageOptions } from '@/phone/pages'

/** The controls' names in analytics. */
interface ControlNames {
  tab: string
  share: string
  trial: string
}

export interface DetailSettings<T extends ProductDetail> {
  /** `again.isSilent` is true once a product shows: a failed reload then needs no toast */
  load: (id: string, again: { isSilent: boolean }) => Promise<T | null>
  /** registration code that the shared link carries */
  regType: number
  /** false for offline events, which have no classes */
  hasCatalogue?: boolean
  commentsPerPage?: number
  /** how often the time on the page is reported, in ms; 0: only when the learner leaves */
  dwellEvery?: number
  /**
   * which analytics function reports that time; `saContainBase` adds the user's data even before the product has loaded
   */
  reportDwell?: typeof saCommonFunc | typeof saContainBase
  /** additional analytics fields */
  tracked?: (product: T) => Record<string, unknown>
  /** which class with a free lesson "免费试听" opens */
  freeClass?: 'first' | 'last' | 'none'
  controls?: Partial<ControlNames>
  /** adds to or replaces fields of the shared link */
  shared?: (product: T) => SharedPage
}

export interface ProductDetailState<T extends ProductDetail> {
  id: string
  regType: number
  product: PageContent<T | null>
  hasCatalogue: boolean
  catalogue: PageContent<ProductClass[]>
  /** "" if no class has a free lesson */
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

/** Loads a product's page, reports its analytics events, and makes it shareable. */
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
    const free = (catalogue.data.value ?? []).filter(
      ({ haveFreeSchedule: mark }) => mark && !isNo(String(mark)),
    )
    return free.at(freeClass === 'first' ? 0 : -1)?.id ?? ''
  })

  /** All events share this object. The first one adds the user's data to it for the later ones. */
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
