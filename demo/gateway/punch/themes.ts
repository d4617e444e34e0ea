import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { picture } from '../../static/pictures'

/** A small task a day, for as many days as somebody keeps it up. */
export interface Theme {
  id: string
  name: string
  cover: string
  /** The kind of subject, as the lists at the side name it: the board's place, then the level's. */
  subjectType: string
  days: number
  learners: number
}

type ThemeSeed = Pick<Theme, 'name' | 'subjectType' | 'days' | 'learners'>

const seeds: ThemeSeed[] = [
  { name: '每天三个生命体征', subjectType: '00', days: 21, learners: 1864 },
  { name: '晨读十分钟：护理学名词', subjectType: '00', days: 30, learners: 2417 },
  { name: '一天一道病例题', subjectType: '01', days: 28, learners: 1206 },
  { name: '睡前默画一张心脏图', subjectType: '01', days: 14, learners: 733 },
  { name: '二十一天粉笔字', subjectType: '10', days: 21, learners: 958 },
  { name: '每日一问：你会怎么沟通', subjectType: '11', days: 30, learners: 642 },
  { name: '七天看懂配料表', subjectType: '20', days: 7, learners: 1530 },
  { name: '给家人量血压', subjectType: '21', days: 21, learners: 811 },
]

export const themesOf = kept((org: Org): Theme[] =>
  seeds.map((seed, at) => ({
    ...seed,
    id: id(`theme${org.ocode}`, at + 1),
    cover: picture('cover', '每日打卡', seed.name),
  })),
)
