import { picture } from '../static/pictures'
import { id } from './ids'

export interface Org {
  id: string
  oid: string
  ocode: string
  oname: string
  orgName: string
  shortName: string
  logo: string
  supportName: string
  telphone: string
  address: string
  intro: string
}

/** The school whose own app this is. */
export interface Owner {
  orgName?: string
  staticCode: string
}

const org = (count: number, fields: Omit<Org, 'id' | 'oid' | 'orgName' | 'logo' | 'supportName'>): Org => ({
  id: id('org', count),
  oid: id('org', count),
  orgName: fields.oname,
  logo: picture('logo', fields.ocode),
  supportName: `${fields.shortName}提供技术支持`,
  ...fields,
})

/**
 * Visitors are in the first school. In a school's own app, it has that school's name and logo.
 * Nobody belongs to the third one: only a shared link opens it.
 */
export function makeOrgs(owner?: Owner): Org[] {
  const [first, ...others] = seedOrgs()
  if (!owner?.orgName) return [first, ...others]
  const { orgName, staticCode } = owner
  const own = {
    oname: orgName,
    orgName,
    shortName: orgName,
    logo: picture('logo', staticCode),
    supportName: `${orgName}提供技术支持`,
    intro: first.intro.replace(first.oname, orgName),
  }
  return [{ ...first, ...own }, ...others]
}

const seedOrgs = (): [Org, ...Org[]] => [
  org(1, {
    ocode: 'zhixing',
    oname: '知行岭职业学堂',
    shortName: '知行岭',
    telphone: '400-000-1001',
    address: '云桐市临溪区书院路 18 号知行楼 3 层',
    intro: '知行岭职业学堂专注医护、教育与财会三类职业资格考试，小班直播，专属学服陪伴到考前最后一天。',
  }),
  org(2, {
    ocode: 'chenghu',
    oname: '澄湖公考书院',
    shortName: '澄湖书院',
    telphone: '400-000-1002',
    address: '云桐市澄湖区观澜街 66 号',
    intro: '澄湖公考书院从一间晚自习教室开始，十二年只做公务员与事业单位考试辅导。',
  }),
  org(3, {
    ocode: 'luxi',
    oname: '鹿溪营养学院',
    shortName: '鹿溪学院',
    telphone: '400-000-1003',
    address: '平峦市鹿溪路 9 号',
    intro: '鹿溪营养学院教授公共营养师与健康管理师课程，课堂就在厨房和社区里。',
  }),
]
