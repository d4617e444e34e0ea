import type { HomeModuleRecord } from '@/kernel_module/api/paths'
import { ref, shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { PLATE_TYPE } from '@/kernel_module/common/baseInfo'
import { $store } from '@/kernel_module/store'
import { useLatest } from '@/kernel_module/tools/latest'
import { FIRST_DRAWN } from './moduleContents'

/** A page of more modules begins with the first few. */
const MOST_AT_ONCE = 5

/** The modules of the organisation's start page. */
export function useStartPage() {
  const begin = useLatest()
  /** undefined until the organisation has answered */
  const cardList = shallowRef<HomeModuleRecord[]>()
  const renderList = shallowRef<HomeModuleRecord[]>([])
  const noList = ref(false)

  /** Resolves with true when the list is a new one. */
  async function load(): Promise<boolean> {
    const isLatest = begin()
    const question = {
      cardType: PLATE_TYPE.cardIndex,
      virtualHandleUserId: $store.user.userInfo.virtualHandleUserId ?? '',
    }
    const list = await getAction(globel.getOrgCardItems, question).then(
      (answer) => answer ?? [],
      () => undefined,
    )
    if (!isLatest()) return false
    noList.value = !list
    cardList.value = list ?? []
    renderList.value = cardList.value.slice(0, cardList.value.length > MOST_AT_ONCE ? FIRST_DRAWN : undefined)
    return !!list
  }

  function renderOther() {
    if (cardList.value) renderList.value = cardList.value
  }

  return { cardList, renderList, noList, load, renderOther }
}
