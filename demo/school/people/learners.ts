import type { Sex } from '../people'

export interface LearnerSeed {
  name: string
  nickName: string
  sex: Sex
  /** Only for accounts that people are told of; the others get one by their place. */
  telphone?: string
  /** Codes of the schools, where it is not the first alone. */
  orgs?: string[]
  /** Who has bought something before, or came by way of WeChat, is known there. */
  isKnownInWechat?: boolean
}

/** Everybody here can sign in. A new one goes to the end: phone numbers follow the order. */
export const learners: LearnerSeed[] = [
  {
    name: '林知夏',
    nickName: '晚风有信',
    sex: 'woman',
    telphone: '13800000001',
    orgs: ['zhixing', 'chenghu'],
  },
  {
    name: '沈泽川',
    nickName: '早起的阿泽',
    sex: 'man',
    telphone: '13800000002',
    isKnownInWechat: true,
  },
  { name: '何青', nickName: '药柜第三格', sex: 'woman' },
  { name: '林小满', nickName: '小满', sex: 'woman' },
  { name: '祝余', nickName: '一碗白粥', sex: 'man' },
  { name: '方知有', nickName: '有一说一', sex: 'man' },
  { name: '闻人雪', nickName: '雪落无声', sex: 'woman' },
  { name: '乔麦', nickName: '荞麦枕头', sex: 'man' },
  { name: '白术', nickName: '白术', sex: 'woman' },
  { name: '夏至', nickName: '最长的一天', sex: 'woman' },
  { name: '安禾', nickName: '安安静静', sex: 'woman' },
  { name: '杜若', nickName: '杜若', sex: 'woman' },
  { name: '陆迟', nickName: '慢半拍', sex: 'man' },
  { name: '温酒', nickName: '夜班的温酒', sex: 'woman' },
  { name: '苏木', nickName: '苏木', sex: 'man' },
  { name: '江篱', nickName: '江边有篱', sex: 'woman' },
  { name: '许愿', nickName: '许个愿', sex: 'woman' },
  { name: '宁晚', nickName: '阿宁', sex: 'woman' },
  { name: '木棉', nickName: '木棉花开', sex: 'woman' },
  { name: '秋白', nickName: '秋白', sex: 'man' },
  { name: '夏小凉', nickName: '小夏', sex: 'woman' },
  { name: '南星', nickName: '向南的星', sex: 'man' },
  { name: '半夏', nickName: '半夏', sex: 'woman' },
  { name: '青黛', nickName: '青黛', sex: 'woman' },
  { name: '霍连翘', nickName: '翘翘', sex: 'woman' },
  { name: '顾小北', nickName: '小北同学', sex: 'man' },
  { name: '程一诺', nickName: '一诺', sex: 'woman' },
  { name: '孟春迟', nickName: '春天迟到了', sex: 'woman' },
  { name: '宋清如', nickName: '清如', sex: 'woman' },
  { name: '贺兰舟', nickName: '兰舟', sex: 'man' },
  { name: '柳听雨', nickName: '听雨', sex: 'woman' },
  { name: '纪明朗', nickName: '天天晴', sex: 'man' },
  { name: '唐小棠', nickName: '海棠依旧', sex: 'woman' },
  { name: '叶知秋', nickName: '叶老师预备中', sex: 'woman' },
  { name: '石磊', nickName: '三块石头', sex: 'man' },
  { name: '韩山青', nickName: '山青', sex: 'man', orgs: ['chenghu'] },
  { name: '罗一凡', nickName: '一凡上岸', sex: 'man', orgs: ['chenghu'] },
  { name: '谢朝云', nickName: '朝云', sex: 'woman', orgs: ['chenghu'] },
  { name: '邹知行', nickName: '边学边做', sex: 'man', orgs: ['chenghu'] },
  { name: '高远', nickName: '看得远一点', sex: 'man', orgs: ['chenghu'] },
  { name: '梅若初', nickName: '若初', sex: 'woman', orgs: ['chenghu'] },
  { name: '任平生', nickName: '一蓑烟雨', sex: 'man', orgs: ['chenghu'] },
  { name: '尹月白', nickName: '月白', sex: 'woman', orgs: ['chenghu'] },
]
