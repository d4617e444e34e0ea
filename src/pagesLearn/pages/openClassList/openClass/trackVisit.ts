import { saCommonFunc, visitor } from '@/kernel_module/lib/track'

/** Reports who looked at which class, and how they came to it. */
export function trackVisit(classesid: string, classesname = '', opentype: 'share' | 'default'): void {
  saCommonFunc('dly_open_classes', { ...visitor(), classesid, classesname, opentype })
}
