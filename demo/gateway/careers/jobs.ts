import { kept } from '../../lib/state'
import { provinceOf } from '../../school/cities'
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

interface JobSeed {
  name: string
  /** A code of the dictionary "salary". */
  salary: string
  company: string
  city: string
  isRecommended?: true
}

const openJobs: JobSeed[] = [
  {
    name: '病房护士（可应届）',
    salary: '3',
    company: '云桐仁安综合医院',
    city: '杭州市',
    isRecommended: true,
  },
  { name: '手术室护士', salary: '4', company: '云桐仁安综合医院', city: '杭州市' },
  { name: '社区护理专员', salary: '3', company: '晴川社区卫生服务中心', city: '杭州市', isRecommended: true },
  { name: '产后康复护理师', salary: '4', company: '月见草母婴护理中心', city: '杭州市' },
  { name: '新生儿护理师', salary: '4', company: '月见草母婴护理中心', city: '宁波市' },
  { name: '体检中心导检护士', salary: '2', company: '青禾里健康体检', city: '杭州市' },
  { name: '血液透析护士', salary: '4', company: '临溪肾病专科门诊', city: '杭州市' },
  { name: '口腔护士', salary: '3', company: '小白齿口腔诊所', city: '杭州市', isRecommended: true },
  { name: '养老院护士长', salary: '5', company: '松间长者照护之家', city: '宁波市' },
  { name: '校医', salary: '3', company: '临溪实验学校', city: '杭州市' },
  { name: '执业药师（门店）', salary: '4', company: '百草亭大药房', city: '杭州市' },
  { name: '审方药师', salary: '4', company: '百草亭大药房', city: '宁波市' },
  { name: '健康管理顾问', salary: '3', company: '青禾里健康体检', city: '杭州市' },
  { name: '营养配餐师', salary: '3', company: '一饭一蔬学生餐厅', city: '杭州市' },
  { name: '小学语文教师', salary: '4', company: '临溪实验学校', city: '杭州市', isRecommended: true },
  { name: '初中数学教师', salary: '4', company: '云桐第七中学', city: '杭州市' },
  { name: '幼儿园带班老师', salary: '3', company: '蒲公英森林幼儿园', city: '杭州市' },
  { name: '幼儿园保育员', salary: '2', company: '蒲公英森林幼儿园', city: '杭州市' },
  { name: '托育机构主班教师', salary: '3', company: '小树芽托育园', city: '宁波市' },
  { name: '课后托管老师', salary: '2', company: '四点半课堂', city: '杭州市' },
  { name: '急救培训讲师', salary: '4', company: '守望急救培训站', city: '杭州市' },
  { name: '心理热线接线员', salary: '3', company: '岸边心理服务站', city: '杭州市' },
  { name: '康复治疗助理', salary: '3', company: '松间长者照护之家', city: '杭州市' },
]

const pastJobs: JobSeed[] = [
  { name: '急诊科护士', salary: '4', company: '云桐仁安综合医院', city: '杭州市' },
  { name: '疫苗接种护士', salary: '3', company: '晴川社区卫生服务中心', city: '杭州市' },
  { name: '幼儿园园长助理', salary: '4', company: '蒲公英森林幼儿园', city: '杭州市' },
  { name: '特殊教育助教', salary: '3', company: '星星点灯融合教育中心', city: '苏州市' },
  { name: '药品质量专员', salary: '4', company: '百草亭大药房', city: '广州市' },
  { name: '母婴护理店长', salary: '5', company: '月见草母婴护理中心', city: '成都市' },
]

const makeJob =
  (org: Org, kind: string) =>
  ({ name, salary, company, city, isRecommended }: JobSeed, at: number): Job => ({
    stationId: id(`${kind}${org.ocode}`, at + 1),
    jobName: name,
    salary,
    companyName: company,
    originType: isRecommended ? 'b' : 'a',
    province: provinceOf(city),
    city,
  })

export const jobsOf = kept((org: Org) => openJobs.map(makeJob(org, 'job')))
export const pastJobsOf = kept((org: Org) => pastJobs.map(makeJob(org, 'pastJob')))
