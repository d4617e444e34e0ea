import { reactive, ref, shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { PromotedProduct } from '@/kernel_module/api/paths'
import { usePageList, type RefreshWay } from '@/kernel_module/tools/pageList'
import { onShareAppMessage } from '@/phone/pages'
import { promotionMessage } from './promotionMessage'

export const ORDERS = [
  { type: 'brokerage', name: '佣金' },
  { type: 'time', name: '最新' },
  { type: 'orderNum', name: '销量' },
  { type: 'money', name: '价格' },
]

/** The products that bring a commission, as the learner searches and orders them; the page shares the chosen one. */
export function usePromotedProducts() {
  const question = reactive({ name: '', type: ORDERS[0].type, seqType: 'up' })
  /** what stands in the search box */
  const typed = ref('')
  const chosen = shallowRef<PromotedProduct>()
  const list = usePageList((at) => getAction(globel.getPromotedProducts, { ...question, ...at }))

  /** Another order is one of all products again. */
  function ask({ name = '', ...order }: Partial<typeof question>) {
    typed.value = name
    Object.assign(question, order, { name })
    return list.restart()
  }

  onShareAppMessage(() => promotionMessage(chosen.value))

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
