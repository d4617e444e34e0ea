import { report, useCardActions } from '@/components/business-card/useCardActions'
import { useModuleContent } from '@/components/module-frame/useModuleContent'
import type { HomeModuleRecord, TeacherInfo } from '@/kernel_module/api/paths'
import { $store } from '@/kernel_module/store'
import { bus } from '@/phone/bus'
import { getModuleItems } from './homeModule'

/** A consultant's card on the start page. The page turns to whomever the last card that came belongs to. */
export function useBizCard(item: HomeModuleRecord, { storageKey }: { storageKey?: string } = {}) {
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
    storageKey,
    onAnswer: publish,
  })
  const cardOnShow = () => content.answer.value ?? {}

  const tellLike = () =>
    report(({ saReliableAdvice, saContainBase }) => {
      saReliableAdvice(cardOnShow())
      saContainBase('card_click')
    })

  /** What goes out is the card that was tapped, not the one that came last. */
  const tellShare = () => bus.emit('getCardTeacherInfo', cardOnShow())

  return { content, tellLike, tellShare, ...useCardActions(cardOnShow) }
}
