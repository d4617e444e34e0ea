import { computed, shallowRef, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Contact } from '@/kernel_module/api/paths'
import { $store } from '@/kernel_module/store'

const canBeReached = ({ orgFlag, orgMobile, teacherMobile, teacherWechatNo }: Contact) =>
  !!(orgFlag ? orgMobile : teacherMobile || teacherWechatNo)

/** The consultant whose business card the learner has seen last, if it says how to reach them. */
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

/** Whom the school names, unless nobody can be reached that way. */
export const reachable = (contact?: Contact | null): Contact =>
  contact && canBeReached(contact) ? contact : (consultantOnCard() ?? contact ?? {})

/** Whether "咨询" leads to anybody. As long as the school has not said that there is nobody, it may. */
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
