/*
 * Loads the list of modules for the start page and decides how many of them to draw. A long list
 * is cut until renderOther is called, and then stays whole for as long as this state lives.
 */
import { computed, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { HomeModuleRecord } from '@/kernel_module/api/paths'
import { PLATE_TYPE } from '@/kernel_module/common/baseInfo'
import { $store } from '@/kernel_module/store'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { FIRST_DRAWN } from './moduleContents'

/** Pages with more modules than this start with the first few. */
const MOST_AT_ONCE = 5

export function useStartPage() {
  const {
    data: cardList,
    failed,
    refresh,
  } = usePageContent<HomeModuleRecord[]>(
    () =>
      getAction(globel.getOrgCardItems, {
        cardType: PLATE_TYPE.cardIndex,
        virtualHandleUserId: $store.user.userInfo.virtualHandleUserId ?? '',
      }),
    { empty: [] },
  )

  const isWhole = ref(false)
  const renderOther = () => (isWhole.value = true)
  const renderList = computed(() => {
    // With 5 modules all are drawn at once; with 6 only the first 4, and the other 2 after
    // renderOther.
    const list = cardList.value ?? []
    return isWhole.value || list.length <= MOST_AT_ONCE ? list : list.slice(0, FIRST_DRAWN)
  })

  /** Resolves with true if the list has changed. */
  async function load(): Promise<boolean> {
    const shown = cardList.value
    await refresh()
    // Compares the arrays by identity, so a new array with equal content counts as a change.
    return cardList.value !== shown
  }

  return { cardList, renderList, failed, load, renderOther }
}
