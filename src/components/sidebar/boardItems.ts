import { getAction, postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { PLATE_TYPE } from '@/kernel_module/common/baseInfo'
import type { PlanClass } from '@/kernel_module/store/types'

/** punch-card subjects, recruitment cards, course cards, the learner's plan classes */
export type ItemKind = 'punch' | 'recruit' | 'course' | 'learn'

export interface Board {
  id?: string
  sname?: string
  name?: string
}

/** One record for the four kinds; which fields it has depends on the kind. */
export interface BoardItem extends PlanClass {
  id?: string
  /** The board it belongs to. */
  sid?: string
  title?: string
  dictCode?: string
  dictName?: string
}

/** The board's id to its items. */
type ItemsByBoard = Record<string, BoardItem[]>

interface PunchSubjects {
  lastSid?: string
  lastSubjectType?: string
  lastSubjectTypeName?: string
  list: Record<string, { subList: BoardItem[] }[]>
}

/** The punch subject that the learner used last, or else the first of their board. */
export interface StartSubject {
  subjectType?: string
  subName?: string
}

/** Where boards and recruitment cards come from: the school's boards, or the reading module's. */
export const sources = {
  school: {
    boards: () => getAction<Board[]>(globel.getModelList),
    recruit: () => getAction<ItemsByBoard>(globel.getOrgCardItemsBySids, { cardType: PLATE_TYPE.recruit }),
  },
  reading: {
    boards: () => getAction<Board[]>(globel.getModuleClassificationList),
    recruit: () => postAction<ItemsByBoard>(globel.getComCardItemMap),
  },
}
export type SourceName = keyof typeof sources

export const courseItems = () =>
  getAction<ItemsByBoard>(globel.getOrgCourseItemsBySids, { cardType: PLATE_TYPE.course })

export const planClasses = () => getAction<BoardItem[]>(globel.getStuPlanClasses, undefined, true)

export async function punchItems(sid?: string): Promise<{ items: ItemsByBoard; start: StartSubject }> {
  const { list, lastSid, lastSubjectType, lastSubjectTypeName } = await getAction<PunchSubjects>(
    globel.getSubjectTypeListBySids,
  )
  const items = Object.fromEntries(
    Object.entries(list).map(([board, [first]]) => [board, first?.subList ?? []]),
  )
  const first = items[sid ?? '']?.[0]
  const start = lastSid
    ? { subjectType: lastSubjectType, subName: lastSubjectTypeName }
    : { subjectType: first?.dictCode, subName: first?.dictName }
  return { items, start }
}

const LONGEST_NAME = 16

const short = (name: string) => (name.length > LONGEST_NAME ? `${name.slice(0, LONGEST_NAME)}...` : name)

export function labelOf(kind: ItemKind, { dictName, planclassesName, title }: BoardItem): string {
  if (kind === 'learn') return short(planclassesName ?? '')
  return (kind === 'punch' ? dictName : title) ?? ''
}

export const keyOf = (kind: ItemKind, item: BoardItem): string | undefined =>
  kind === 'punch' ? item.dictCode : item.id
