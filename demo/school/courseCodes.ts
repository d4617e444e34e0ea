/** Codes on printed cards. Each can be used once. */
import { kept } from '../lib/state'
import { type PlanClass, studyOf } from './classes'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'

export interface CourseCode {
  code: string
  kind: 'class' | 'package' | 'extension'
  /** The plan class that the code opens. A new class may not have one yet. */
  opens?: string
  isUsed?: boolean
}

export const codesOf = kept((_org: Org): CourseCode[] => [
  { code: 'MUYING2026', kind: 'class', opens: '母婴护理师全程班' },
  { code: 'XINBAN2026', kind: 'class' },
  { code: 'TAOCAN2026', kind: 'package' },
  { code: 'YANQI2026', kind: 'extension' },
  { code: 'JIUMA2025', kind: 'class', opens: '公共营养师考证班', isUsed: true },
])

export interface Package {
  suitId: string
  name: string
  /** The plan classes to choose from, by name. */
  opens: string[]
}

const offered: [typeName: string, packages: Record<string, string[]>][] = [
  [
    '护理',
    {
      考前冲刺套餐: ['护考 30 天冲刺营', '错题重练计划', '押题直播两晚'],
      真题精练套餐: ['护考真题会员'],
      中医护理套餐: ['中医护理小课'],
    },
  ],
  ['健康管理', { 健康管理师全程套餐: ['健康管理师精讲班', '三高管理实战营'] }],
  ['教师资格', { 笔试全科套餐: ['教资笔试全科班'], 结构化面试套餐: ['面试结构化密训'] }],
  ['家政服务', {}],
]

export const packages = offered.map(([typeName, named], group) => ({
  type: String(group + 1),
  typeName,
  list: Object.entries(named).map(([name, opens], at): Package => ({
    suitId: id(`suit${group}`, at + 1),
    name,
    opens,
  })),
}))

export const planNamed = (org: Org, name?: string): PlanClass | undefined =>
  studyOf(org).plans.find((plan) => plan.name === name)

/** The ids of plan classes that the user has extended. */
export const extendedBy = kept((_user: User) => new Set<string>())
