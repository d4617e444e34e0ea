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

/** The fields of study that a school's classes belong to. */
export const boardsOf = ({ ocode }: Org): Board[] =>
  names[ocode].map((name, at) => ({ id: id(`board${ocode}`, at + 1), name }))

/** A subject in which learners can ask the teachers. */
export interface QuestionSubject {
  id: string
  /** the id of its field of study */
  sid: string
  subjectName: string
}

const subjectNames: Record<string, string[]> = {
  护士资格: ['基础护理', '内科护理', '外科护理', '儿科护理', '妇产科护理'],
  教师资格: ['综合素质', '教育知识与能力'],
  公务员: ['行测', '申论', '面试'],
  事业单位: ['职测', '综合应用'],
}

/** Some fields of study have none. */
export const questionSubjectsOf = ({ id: sid, name }: Board): QuestionSubject[] =>
  (subjectNames[name] ?? []).map((subjectName, at) => ({
    id: id(`questions${sid}`, at + 1),
    sid,
    subjectName,
  }))

export function subjectNamed(org: Org, name: string): QuestionSubject {
  const found = boardsOf(org)
    .flatMap(questionSubjectsOf)
    .find(({ subjectName }) => subjectName === name)
  if (!found) throw new Error(`${org.oname} has no subject "${name}"`)
  return found
}
