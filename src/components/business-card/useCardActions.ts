import { gotoAddress } from '@/kernel_module/api/address'
import type { TeacherInfo } from '@/kernel_module/api/paths'
import { log } from '@/kernel_module/tools/log'
import { copyText, makePhoneCall } from '@/kernel_module/utils/util'
import { addContact } from '@/phone/contacts'
import { showToast } from '@/phone/screen'

type Reports = typeof import('@/kernel_module/lib/track')

/** The start page does without what reports until there is something to report. */
export const report = (tell: (reports: Reports) => void): void =>
  void import('@/kernel_module/lib/track').then(tell, () => {})

/** Ways to get in touch with the consultant of a business card. What the phone refuses says nothing more. */
export function useCardActions(cardOnShow: () => TeacherInfo) {
  function call() {
    const card = cardOnShow()
    return makePhoneCall(card.telphone, () => report(({ saCallUp }) => saCallUp(card)))
  }

  function copyWechat() {
    const card = cardOnShow()
    return copyText(card.wechatNumber ?? '', () => {
      showToast({ title: '复制成功' })
      report(({ saCopyWeChat }) => saCopyWeChat(card))
    })
  }

  function openAddress() {
    const card = cardOnShow()
    report(({ saConsultMap }) => saConsultMap(card))
    return gotoAddress(card.address ?? '')
  }

  async function saveContact() {
    const { teacherName: firstName = '', telphone: mobile = '', wechatNumber: wechat = '' } = cardOnShow()
    try {
      await addContact({ firstName, mobile, wechat })
      showToast({ title: '保存成功', icon: 'success' })
    } catch (reason) {
      log.info('contact not saved', reason)
    }
  }

  return { call, copyWechat, openAddress, saveContact }
}
