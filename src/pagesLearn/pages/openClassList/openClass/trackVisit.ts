import { saCommonFunc } from '@/kernel_module/lib/track'
import { $store } from '@/kernel_module/store'

/** Reports who looked at which class, and how they came to it. */
export function trackVisit(classesid: string, classesname = '', opentype: 'share' | 'default'): void {
  const { sid, oid, onlyId, id, stuName, nickName, telphone, teacher } = $store.user.userInfo
  saCommonFunc('dly_open_classes', {
    sid,
    oid,
    coid: onlyId || '',
    userId: id,
    userName: stuName || nickName,
    phone: telphone,
    roleType: teacher ? 'counselor' : 'student',
    terminal: 'c_miniapp',
    classesid,
    classesname,
    opentype,
  })
}
