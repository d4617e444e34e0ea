import { reactive, ref, shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { PromotedProduct } from '@/kernel_module/api/paths'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { usePageList, type RefreshWay } from '@/kernel_module/tools/pages/pageList'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { pageOfContent } from '@/kernel_module/utils/linkedPage'
import { pageShare } from '@/kernel_module/utils/share/shareLink'
import { getCurPath } from '@/kernel_module/utils/util'
import { onShareAppMessage } from '@/phone/pages'

export const ORDERS = [
  { type: 'brokerage', name: '佣金' },
  { type: 'time', name: '最新' },
  { type: 'orderNum', name: '销量' },
  { type: 'money', name: '价格' },
]

const pageFor = ({ id, type }: PromotedProduct) =>
  pageOfContent(type, id) ?? { route: $mRoutesConfig.DISTRIBUTION, query: { id } }

/** The shared link: the chosen product with the sharer's id, or this page if none is chosen. */
function messageFor(product?: PromotedProduct) {
  const { id: recommendId } = currentUser()
  const query = { recommendId, shareStuId: recommendId }
  if (!product) return pageShare({ regType: REG_TYPE.shop, query })
  const { id, name: title, coverImgUrl: imageUrl } = product
  const page = pageFor(product)
  return pageShare({
    title,
    imageUrl,
    regType: REG_TYPE.shop,
    relationId: id,
    route: page.route,
    query: { ...getCurPath()?.query, ...query, ...page.query },
  })
}

/** The products that earn a commission, with search and sorting. The page's share button shares the chosen one. */
export function usePromotedProducts() {
  const question = reactive({ name: '', type: ORDERS[0].type, seqType: 'up' })
  /** text in the search box */
  const typed = ref('')
  const chosen = shallowRef<PromotedProduct>()
  const list = usePageList((at) => getAction(globel.getPromotedProducts, { ...question, ...at }))

  /** A new sort order clears the search. */
  function ask({ name = '', ...order }: Partial<typeof question>) {
    typed.value = name
    Object.assign(question, order, { name })
    return list.restart()
  }

  onShareAppMessage(() => messageFor(chosen.value))

  return {
    list,
    question,
    typed,
    chosen,
    ask,
    refresh: (way?: RefreshWay) => (way?.fromTop && question.name ? ask({}) : list.refresh(way)),
  }
}

export type PromotedProducts = ReturnType<typeof usePromotedProducts>
