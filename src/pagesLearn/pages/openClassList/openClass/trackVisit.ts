import { saCommonFunc, visitor } from '@/kernel_module/lib/track'

/** Reports to analytics who opened which class, and from where. */
export function trackVisit(classesid: string, classesname = '', opentype: 'share' | 'default'): void {
  saCommonFunc('dly_open_classes', { ...visitor(), classesid, classesname, opentype })
}
