/*
 * Gives each user a résumé: a filled one if the name matches the constant, otherwise an empty one.
 * The endpoints edit the returned object in place, so they depend on `resumeOf` handing out the
 * same object at the next request.
 */
import type {
  BasicInformation,
  EducationEntry,
  TrainingEntry,
  WorkEntry,
} from '../../../src/kernel_module/api/paths'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { User } from '../../school/people'

export interface Resume {
  /**
   * Is missing until the user saves it, so readers have to allow for undefined.
   */
  basic?: BasicInformation
  education: EducationEntry[]
  work: WorkEntry[]
  training: TrainingEntry[]
}

/** The only user with a résumé from the start. */
const WRITTEN_BY = '林知夏'

/**
 * A function rather than a constant, because the ids and the phone number come from the user.
 * Lists start with the latest entry, as they do after an insertion.
 */
const written = (user: User): Resume => ({
  basic: {
    id: id(`resume${user.id}`, 1),
    fullName: '林知夏',
    sex: '女',
    birthDate: '1998-04-16',
    city: '杭州市',
    telphone: user.telphone,
    email: 'lin.zhixia@example.com',
    introduce:
      '护理专业，三年综合病房经验，熟悉静脉治疗、心电监护和床旁交接。\n' +
      '做事有清单，交班不留尾巴；愿意上夜班，也愿意带新同事。正在备考主管护师。',
  },
  education: [
    {
      id: id(`education${user.id}`, 1),
      graduateDate: '2022-06-30',
      schoolName: '云桐医学院',
      major: '护理学',
      education: '5',
    },
    {
      id: id(`education${user.id}`, 2),
      graduateDate: '2019-06-20',
      schoolName: '临溪卫生职业学院',
      major: '助产',
      education: '4',
    },
  ],
  work: [
    {
      id: id(`work${user.id}`, 1),
      companyName: '云桐仁安综合医院',
      jobName: '内科病房护士',
      startDate: '2023-03-01',
      endDate: '2026-02-28',
      jobContent:
        '负责 12 张床位的责任制护理，独立完成静脉穿刺、雾化、吸氧和心电监护。\n带教实习护士 6 人，参与修订病区的跌倒预防流程。',
    },
    {
      id: id(`work${user.id}`, 2),
      companyName: '晴川社区卫生服务中心',
      jobName: '社区护士',
      startDate: '2022-07-01',
      endDate: '2023-02-20',
      jobContent: '慢病随访、疫苗接种和居家老人的压疮护理，管理 260 份健康档案。',
    },
  ],
  training: [
    {
      id: id(`training${user.id}`, 1),
      orgName: '守望急救培训站',
      trainName: '初级急救员',
      startDate: '2024-05-11',
      endDate: '2024-05-12',
      trainContent: '心肺复苏、自动除颤仪、气道异物与止血包扎，考核合格并取得证书。',
    },
  ],
})

export const resumeOf = kept((user: User): Resume => (user.stuName === WRITTEN_BY ? written(user) : blank()))

/**
 * Creates new arrays at each call; with a shared constant, an entry added by one user would appear
 * for all.
 */
const blank = (): Resume => ({ education: [], work: [], training: [] })
