import { computed, shallowRef, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Contact } from '@/kernel_module/api/paths'
import { $store } from '@/kernel_module/store'
import { isYes } from '@/kernel_module/utils/util'

const canBeReached = ({ orgFlag, orgMobile, teacherMobile, teacherWechatNo }: Contact) =>
  !!(isYes(orgFlag) ? orgMobile : teacherMobile || teacherWechatNo)

/** The consultant on the last business card that the learner saw, if it has a phone or WeChat number. */
export function consultantOnCard(): Contact | undefined {
  const { teacherName, teacherPhoto, position, telphone, wechatNumber } = $store.user.teacherInfo
  const contact = {
    teacherName,
    teacherUrl: teacherPhoto,
    position,
    teacherMobile: telphone,
    teacherWechatNo: wechatNumber,
  }
  return canBeReached(contact) ? contact : undefined
}

/** The school's contact. If that has no number, the consultant on the last business card. */
export const reachable = (contact?: Contact | null): Contact =>
  contact && canBeReached(contact) ? contact : (consultantOnCard() ?? contact ?? {})

/** Whether "咨询" leads to a contact. True until the school has answered that it has none. */
export function useHasContact() {
  const ofSchool = shallowRef<Contact | null>()
  async function askSchool() {
    ofSchool.value = await getAction(globel.getActiveCourse, {}, { isSilent: true }).catch(() => undefined)
  }
  watch(
    () => !consultantOnCard() && $store.user.hasLogin,
    (isWanted) => isWanted && askSchool(),
    { immediate: true },
  )
  return computed(() => ofSchool.value === undefined || canBeReached(reachable(ofSchool.value)))
}
