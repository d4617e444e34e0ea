import { id } from './ids'
import type { Org } from './orgs'

export interface Board {
  id: string
  name: string
}

const names: Record<string, string[]> = {
  zhixing: ['护士资格', '教师资格', '健康管理'],
  chenghu: ['公务员', '事业单位'],
  luxi: ['公共营养'],
}

/** The fields of study by which a school sorts its plan classes. */
export const boardsOf = ({ ocode }: Org): Board[] =>
  names[ocode].map((name, at) => ({ id: id(`board${ocode}`, at + 1), name }))
