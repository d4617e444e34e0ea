import { useTemplateRef } from 'vue'
import { useCardActions } from '@/components/business-card/useCardActions'
import { useModuleContent } from '@/components/module-frame/useModuleContent'
import { loadedPop } from '@/components/share-pop/loadedPop'
import type { HomeModuleRecord, TeacherInfo } from '@/kernel_module/api/paths'
import { report } from '@/kernel_module/lib/report'
import { $store } from '@/kernel_module/store'
import { bus } from '@/phone/bus'
import type { KeyOf } from '@/phone/storage'
import { getModuleItems } from './homeModule'

export const SharePop = loadedPop(() => import('@/components/share-pop/cardSharePop'))

/**
 * A consultant's card on the start page, for a component with `<SharePop ref="pop">`. If there are several cards, the
 * page's contact button belongs to the one that loaded last.
 */
export function useBizCard(item: HomeModuleRecord, { keptAs }: { keptAs?: KeyOf<TeacherInfo> } = {}) {
  function publish(card: TeacherInfo | null) {
    report(({ saContainBase }) => saContainBase('card_watch'))
    if (!card) return
    void $store.user.setTeacherInfo(card)
    bus.emit('teacherInfoUpdate')
    bus.emit('changeTearchBtnShow')
    bus.emit('getCardTeacherInfo', card)
  }

  const content = useModuleContent(() => getModuleItems<TeacherInfo>(item), {
    isRefreshed: true,
    kept: keptAs && [keptAs, {}],
    onAnswer: publish,
  })
  const cardOnShow = () => content.answer.value ?? {}

  const tellLike = () =>
    report(({ saReliableAdvice, saContainBase }) => {
      saReliableAdvice(cardOnShow())
      saContainBase('card_click')
    })

  const pop = useTemplateRef<{ open(): unknown }>('pop')
  /** Share the card that was tapped, not the one that loaded last. */
  function share() {
    bus.emit('getCardTeacherInfo', cardOnShow())
    pop.value?.open()
  }

  return { content, tellLike, share, ...useCardActions(cardOnShow) }
}
