/*
 * Supplies the sidebar with its boards and items, whatever their kind. The functions fetch from
 * the gateway, mostly under an overlay, and return items keyed by board, except for plan classes,
 * which come as a plain list. labelOf and keyOf then hide that each kind keeps its name and id in
 * different fields.
 */
import { getAction, postAction, underOverlay } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { BoardItem, ItemsByBoard } from '@/kernel_module/api/paths'
import { PLATE_TYPE } from '@/kernel_module/common/baseInfo'

/** punch subjects, recruitment cards, course cards, the learner's plan classes */
export type ItemKind = 'punch' | 'recruit' | 'course' | 'learn'

/** The punch subject that the learner used last, or the first of their board. */
export interface StartSubject {
  subjectType?: string
  subName?: string
}

/** Where boards and recruitment cards come from: the school or the reading module. */
export const sources = {
  school: {
    boards: () => underOverlay(getAction(globel.getModelList)),
    recruit: () => underOverlay(getAction(globel.getOrgCardItemsBySids, { cardType: PLATE_TYPE.recruit })),
  },
  reading: {
    boards: () => underOverlay(getAction(globel.getModuleClassificationList)),
    recruit: () => underOverlay(postAction(globel.getComCardItemMap)),
  },
}
export type SourceName = keyof typeof sources

export const courseItems = () =>
  underOverlay(getAction(globel.getOrgCourseItemsBySids, { cardType: PLATE_TYPE.course }))

export const planClasses = () => getAction(globel.getStuPlanClasses)

export async function punchItems(sid?: string): Promise<{ items: ItemsByBoard; start: StartSubject }> {
  const answer = await underOverlay(getAction(globel.getSubjectTypeListBySids))
  const { list, lastSid, lastSubjectType, lastSubjectTypeName } = answer ?? {}
  // Only the first entry of each board counts, and its `subList` becomes the board's items. A
  // board with an empty array gets an empty list.
  const items = Object.fromEntries(
    Object.entries(list ?? {}).map(([board, [first]]) => [board, first?.subList ?? []]),
  )
  const first = items[sid ?? '']?.[0]
  // A last used subject wins, even if it belongs to another board than `sid`. Otherwise the first
  // subject of that board is taken; if there is none, both fields are undefined.
  const start = lastSid
    ? { subjectType: lastSubjectType, subName: lastSubjectTypeName }
    : { subjectType: first?.dictCode, subName: first?.dictName }
  return { items, start }
}

const LONGEST_NAME = 16

/**
 * 16 characters stay as they are; 17 become the first 16 and three dots.
 */
const short = (name: string) => (name.length > LONGEST_NAME ? `${name.slice(0, LONGEST_NAME)}...` : name)

export function labelOf(kind: ItemKind, { dictName, planclassesName, title }: BoardItem): string {
  if (kind === 'learn') return short(planclassesName ?? '')
  return (kind === 'punch' ? dictName : title) ?? ''
}

/**
 * Must be chosen by kind, as punch subjects are identified by their code and not by `id`.
 */
export const keyOf = (kind: ItemKind, item: BoardItem): string | undefined =>
  kind === 'punch' ? item.dictCode : item.id
