/** Comments and links that appear while a live room's recording plays. */
import type { LiveCommentRecord, LiveLinkRecord } from '../../../src/kernel_module/api/paths'
import { hash } from '../../lib/hash'
import type { Org } from '../../school/orgs'
import { learners } from '../../school/people/learners'
import { productsOf } from '../../school/products'
import { themesOf } from '../punch/themes'
import { jobsOf } from './jobs'
import type { LiveRoom } from './liveRooms'

interface Contents {
  /** viewers' questions */
  asked: string[]
  /** names of products, jobs and check-in themes, in order of appearance */
  shown: string[]
}

/**
 * Keyed by the room's exact title, which must match one in liveRooms.ts letter for letter, spaces
 * and middle dot included. commentsIn and linksIn have no fallback for a missing entry, so a room
 * renamed on one side only makes both throw.
 */
const contents: Record<string, Contents> = {
  '仁安医院 · 护理部': {
    asked: ['应届生可以直接进病房吗？', '一个月大概几个夜班？', '没过护考能先来实习吗？'],
    shown: ['内科高频考点限时购', '病房护士（可应届）', '每天三个生命体征', '护考全程系统班', '手术室护士'],
  },
  简历诊所: {
    asked: ['实习经历只有三个月，怎么写？', '照片要穿护士服吗？', '自我评价是不是可以不写？'],
    shown: ['护考 30 天冲刺营', '社区护理专员', '每日一问：你会怎么沟通'],
  },
  松间照护之家: {
    asked: ['养老院和医院比，哪里更累？', '需要自己会康复手法吗？', '有食宿吗？'],
    shown: ['养老院护士长', '健康管理师精讲班', '给家人量血压', '康复治疗助理'],
  },
  秦望舒老师: {
    asked: ['结构化一共几道题？', '紧张到忘词怎么办？', '可以连麦练一题吗？'],
    shown: ['面试结构化密训', '小学语文教师', '每日一问：你会怎么沟通'],
  },
  月见草母婴: {
    asked: ['住家和白班差多少？', '没有孩子能做这行吗？', '证书要先考哪个？'],
    shown: ['母婴护理师全程班', '产后康复护理师', '新手爸妈的第一周'],
  },
  临溪实验学校: {
    asked: ['实习期有多长？', '非师范专业收吗？', '校医也有编制吗？'],
    shown: ['教资笔试全科班', '校医', '二十一天粉笔字'],
  },
  青禾里体检: {
    asked: ['周末要上班吗？', '抽血要求高不高？', '下午是不是比较闲？'],
    shown: ['体检中心导检护士', '用表格做健康档案', '给家人量血压'],
  },
  百草亭大药房: {
    asked: ['门店和医院药房怎么选？', '审方要站一天吗？', '中药学也能考吗？'],
    shown: ['法规口诀限时购', '执业药师（门店）', '药店实习开放日'],
  },
  蒲公英森林幼儿园: {
    asked: ['一个班几位老师？', '不会弹琴可以吗？', '男老师收吗？'],
    shown: ['幼儿园面试技能班', '幼儿园带班老师', '儿歌弹唱二十首'],
  },
  苏听澜老师: {
    asked: ['三十五岁转行晚不晚？', '在职怎么安排时间？', '家里人不支持怎么办？'],
    shown: ['护考全程系统班', '病房护士（可应届）', '晨读十分钟：护理学名词'],
  },
  守望急救培训站: {
    asked: ['讲师要先有医学背景吗？', '证书几年一审？'],
    shown: ['急救员持证培训', '急救培训讲师'],
  },
  小白齿口腔: {
    asked: ['四手操作要练多久？', '口腔护士要值夜班吗？'],
    shown: ['口腔护士', '急救专题密训'],
  },
  岸边心理服务站: {
    asked: ['听完难过的故事怎么缓过来？', '可以远程接线吗？'],
    shown: ['情绪急救工具箱', '心理热线接线员'],
  },
  职业规划茶话会: {
    asked: ['先去大城市还是先回家？', '第一年工资低正常吗？'],
    shown: ['病房护士（可应届）', '小学语文教师', '普通话二甲训练营'],
  },
}

/**
 * The length of this list also caps the questions: commentsIn puts at most one question after each
 * remark, so with six remarks a seventh question would never appear.
 */
const remarks = ['来了来了', '声音很清楚', '讲得真实在', '这个我也想问', '记下来了', '谢谢老师！']

/** Seconds until the first one, and between two of them. */
const COMMENTS = { first: 1, pause: 5 }
const LINKS = { first: 4, pause: 12 }

/**
 * The list's length goes to hash as the limit because the result is an index into learners.
 * Callers include the title, so one remark can have different senders in different rooms.
 */
const nameOf = (text: string) => learners[hash(text, learners.length)].nickName

export function commentsIn({ title }: LiveRoom): LiveCommentRecord[] {
  const { asked } = contents[title]
  // The slice is empty once the questions run out, and then the remark stands alone. Three
  // questions give three pairs of remark and question and three more remarks: nine comments, the
  // last at 1 + 8 * 5 = 41 seconds.
  return remarks
    .flatMap((remark, at) => [remark, ...asked.slice(at, at + 1)])
    .map((sendContent, at) => ({
      sendName: nameOf(title + sendContent),
      sendContent,
      launchTime: COMMENTS.first + at * COMMENTS.pause,
    }))
}

/**
 * linksIn adds the two omitted fields after unknown names have dropped out, so launch times have
 * no gaps.
 */
type Content = Omit<LiveLinkRecord, 'relationName' | 'launchTime'>

/**
 * Looks among products, then jobs, then themes, and stops at the first kind that has the name, so
 * a product hides a job of the same name. An unknown name gives an empty list, which flatMap in
 * linksIn removes.
 */
function contentNamed(org: Org, wanted: string): Content[] {
  const product = productsOf(org).find(({ name }) => name === wanted)
  if (product) {
    const { id, name, cover, type } = product
    return [{ relationType: '2001', innerType: type, relationId: id, name, cover }]
  }
  const job = jobsOf(org).find(({ jobName }) => jobName === wanted)
  if (job) {
    const { stationId, jobName: name, salary, companyName } = job
    return [{ relationType: '3062', relationId: stationId, name, salary, companyName }]
  }
  return themesOf(org)
    .filter(({ name }) => name === wanted)
    .map(({ id, name, cover }) => ({ relationType: '4000', relationId: id, name, cover }))
}

/** Leaves out what the school doesn't have. */
export const linksIn = (org: Org, { title }: LiveRoom): LiveLinkRecord[] =>
  contents[title].shown
    .flatMap((name) => contentNamed(org, name))
    .map((content, at) => ({
      ...content,
      relationName: content.name,
      launchTime: LINKS.first + at * LINKS.pause,
    }))
