import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'

export interface Job {
  stationId: string
  jobName: string
  /** A code of the dictionary "salary". */
  salary: string
  companyName: string
  /** "b" marks one that the school recommends. */
  originType: string
  province: string
  city: string
}

type JobSeed = [jobName: string, salary: string, companyName: string, city: string, isRecommended?: 1]

const PROVINCES: Record<string, string> = {
  杭州市: '浙江省',
  宁波市: '浙江省',
  苏州市: '江苏省',
  成都市: '四川省',
  广州市: '广东省',
}

const openJobs: JobSeed[] = [
  ['病房护士（可应届）', '3', '云桐仁安综合医院', '杭州市', 1],
  ['手术室护士', '4', '云桐仁安综合医院', '杭州市'],
  ['社区护理专员', '3', '晴川社区卫生服务中心', '杭州市', 1],
  ['产后康复护理师', '4', '月见草母婴护理中心', '杭州市'],
  ['新生儿护理师', '4', '月见草母婴护理中心', '宁波市'],
  ['体检中心导检护士', '2', '青禾里健康体检', '杭州市'],
  ['血液透析护士', '4', '临溪肾病专科门诊', '杭州市'],
  ['口腔护士', '3', '小白齿口腔诊所', '杭州市', 1],
  ['养老院护士长', '5', '松间长者照护之家', '宁波市'],
  ['校医', '3', '临溪实验学校', '杭州市'],
  ['执业药师（门店）', '4', '百草亭大药房', '杭州市'],
  ['审方药师', '4', '百草亭大药房', '宁波市'],
  ['健康管理顾问', '3', '青禾里健康体检', '杭州市'],
  ['营养配餐师', '3', '一饭一蔬学生餐厅', '杭州市'],
  ['小学语文教师', '4', '临溪实验学校', '杭州市', 1],
  ['初中数学教师', '4', '云桐第七中学', '杭州市'],
  ['幼儿园带班老师', '3', '蒲公英森林幼儿园', '杭州市'],
  ['幼儿园保育员', '2', '蒲公英森林幼儿园', '杭州市'],
  ['托育机构主班教师', '3', '小树芽托育园', '宁波市'],
  ['课后托管老师', '2', '四点半课堂', '杭州市'],
  ['急救培训讲师', '4', '守望急救培训站', '杭州市'],
  ['心理热线接线员', '3', '岸边心理服务站', '杭州市'],
  ['康复治疗助理', '3', '松间长者照护之家', '杭州市'],
]

const pastJobs: JobSeed[] = [
  ['急诊科护士', '4', '云桐仁安综合医院', '杭州市'],
  ['疫苗接种护士', '3', '晴川社区卫生服务中心', '杭州市'],
  ['幼儿园园长助理', '4', '蒲公英森林幼儿园', '杭州市'],
  ['特殊教育助教', '3', '星星点灯融合教育中心', '苏州市'],
  ['药品质量专员', '4', '百草亭大药房', '广州市'],
  ['母婴护理店长', '5', '月见草母婴护理中心', '成都市'],
]

const makeJob =
  (org: Org, kind: string) =>
  ([jobName, salary, companyName, city, isRecommended]: JobSeed, at: number): Job => ({
    stationId: id(`${kind}${org.ocode}`, at + 1),
    jobName,
    salary,
    companyName,
    originType: isRecommended ? 'b' : 'a',
    province: PROVINCES[city],
    city,
  })

export const jobsOf = kept((org: Org) => openJobs.map(makeJob(org, 'job')))
export const pastJobsOf = kept((org: Org) => pastJobs.map(makeJob(org, 'pastJob')))
