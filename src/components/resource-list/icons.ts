/*
 * Finds the picture for a piece of material by its kind: web pages bring their own, three kinds
 * have a file of the same name, and the table names the others.
 */
import type { ResourceRecord } from '@/kernel_module/api/paths'

const icons: Record<string, string | ((resource: ResourceRecord) => string) | undefined> = {
  audio: 'ic_book_audio',
  video: ({ activityId }) => (activityId ? 'ic_res_knowremark' : 'ic_new_video'),
  knowRemark: 'ic_res_knowremark',
  topic: 'ic_new_topic',
  ebook: 'ic_new_e_book',
  // A missing, empty or "0" `type` gives the plain icon.
  interview: ({ type }) => (Number(type) ? 'ic_interview2' : 'ic_interview'),
  sand: 'ic_sand',
}

/** Undefined for an unknown kind. */
export function iconOf(resource: ResourceRecord): string | undefined {
  const { resType, resIcon } = resource
  if (resType === 'web') return resIcon
  if (['doc', 'exam', 'attach'].includes(resType)) return `/static/imgs/app/${resType}.png`
  const icon = icons[resType]
  return icon && `/static/imgs/drawable-xxxhdpi/${typeof icon === 'string' ? icon : icon(resource)}.png`
}
