import type { TeacherInfo } from '@/kernel_module/api/paths'
import { report } from '@/kernel_module/lib/report'
import { log } from '@/kernel_module/tools/log'
import { copyText, makePhoneCall } from '@/kernel_module/utils/util'
import { isNative } from '@/phone/device'
import { showToast } from '@/phone/screen'

/**
 * Ways to contact the consultant on a business card. The card is on the first screen: import on tap what only a tap
 * needs.
 */
export function useCardActions(cardOnShow: () => TeacherInfo) {
  function call() {
    const card = cardOnShow()
    return makePhoneCall(card.telphone, () => report(({ saCallUp }) => saCallUp(card)))
  }

  function copyWechat() {
    const card = cardOnShow()
    if (!card.wechatNumber) return showToast({ title: '微信为空' })
    return copyText(card.wechatNumber, () => {
      showToast({ title: '复制成功' })
      report(({ saCopyWeChat }) => saCopyWeChat(card))
    })
  }

  async function openAddress() {
    const card = cardOnShow()
    report(({ saConsultMap }) => saConsultMap(card))
    const { gotoAddress } = await import('@/kernel_module/api/address')
    return gotoAddress(card.address ?? '')
  }

  async function saveContact() {
    const { teacherName: firstName = '', telphone: mobile = '', wechatNumber: wechat = '' } = cardOnShow()
    try {
      const { addContact } = await import('@/phone/contacts')
      await addContact({ firstName, mobile, wechat })
      // A phone only shows the card, and doesn't say whether the learner saves it.
      if (!isNative()) showToast({ title: '保存成功', icon: 'success' })
    } catch (reason) {
      log.info('contact not saved', reason)
    }
  }

  return { call, copyWechat, openAddress, saveContact }
}
