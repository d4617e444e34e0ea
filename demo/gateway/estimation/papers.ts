/** Published exams, with answers and explanations. */
import type { EstimationPaper, EstimationQuestion } from '../../../src/kernel_module/api/paths'
import { type ExamItem, type ExamQuestion, itemsOf } from '../../../src/kernel_module/exam/records'
import { longPaper } from '../../school/exams/papers'
import { id } from '../../school/ids'

/**
 * A question before grouping. `paper` adds the two missing fields.
 */
type Question = Omit<EstimationQuestion, 'estimateSubjectTypeId' | 'estimateSubjectTypeName'>

/**
 * The keys are the type numbers, which also set the order of the groups in a paper. A type without
 * a name here would leave its group untitled.
 */
const kinds: Record<string, string> = {
  1: '单选题',
  2: '多选题',
  3: '判断题',
  4: '填空题',
  5: '病例分析题',
  6: '排序题',
  7: '配对题',
}

/** Groups the questions by type, with the points for each type. */
function paper(subject: string, questions: Question[]): EstimationPaper {
  // Made from subject and type alone, so each build of a paper has the same group ids. Results
  // depend on that, since they compare them with ids from an earlier build.
  const groupId = (type: string) => id(`estimationGroup${subject}`, Number(type))
  // Types may be numbers or strings, so they are made strings before duplicates go. They sort as
  // text, which suits single digits; a type 10 would land before 2.
  const types = [...new Set(questions.map(({ type }) => String(type)))].sort()
  // Questions follow the order of the groups and keep their own order within each. Parts of a case
  // take the group of the case, so a right answer to a single-choice part counts under 病例分析题.
  return {
    quesTypeList: types.map((type) => ({ typeName: kinds[type], estimateSubjectTypeId: groupId(type) })),
    list: types.flatMap((type) =>
      questions
        .filter((question) => String(question.type) === type)
        .map((question) => ({
          ...question,
          estimateSubjectTypeId: groupId(type),
          estimateSubjectTypeName: kinds[type],
          questList: question.questList?.map((part) => ({ ...part, estimateSubjectTypeId: groupId(type) })),
        })),
    ),
  }
}

const inWords: Record<string, string> = { T: '正确', F: '错误' }

/**
 * `userAnswer` carries the published answer. T becomes 正确, B stays B, and a question without an
 * answer gets an empty text.
 */
const published = ({ id, type, content, analysis, ...question }: ExamQuestion): Question => ({
  id,
  type,
  content,
  analysis,
  score: 1,
  list: itemsOf(question as ExamQuestion).map(({ letter = '', content = '' }: ExamItem) => ({
    letter,
    content,
  })),
  userAnswer: inWords[String(question.answerOption)] ?? String(question.answerOption ?? ''),
})

const CASE =
  '<p>刘女士，72 岁，冠心病史 12 年。三天前受凉后咳嗽、气促，夜间不能平卧。今晨突然极度呼吸困难，咳粉红色泡沫痰。体检：脉搏 128 次/分，呼吸 34 次/分，血压 168/96 mmHg，两肺满布湿啰音。</p>'

// prettier-ignore
const parts: [type: string, content: string, options: string[], answer: string, why: string][] = [
  ['1', '她最可能发生了什么？', ['支气管哮喘', '急性肺水肿', '肺栓塞', '自发性气胸'], 'B', '突然的端坐呼吸和粉红色泡沫痰，是急性左心衰竭引起肺水肿的典型表现。'],
  ['1', '应立即让她采取什么体位？', ['去枕平卧', '左侧卧位', '端坐位，两腿下垂', '中凹卧位'], 'C', '两腿下垂减少静脉回流，减轻心脏的负担。'],
  ['1', '吸氧的流量是？', ['1～2 L/min', '2～4 L/min', '4～5 L/min', '6～8 L/min'], 'D', '高流量吸氧，湿化瓶里加 20%～30% 乙醇。'],
  ['2', '哪些药可以减轻心脏负荷？', ['呋塞米', '硝酸甘油', '吗啡', '去甲肾上腺素'], 'A,B,C', '去甲肾上腺素收缩血管，会加重负荷。'],
  ['3', '可以快速大量补液。', ['正确', '错误'], 'B', '补液会加重肺水肿，要控制滴速。'],
  ['4', '洋地黄给药前先数心率，低于每分钟＿＿次时停药并报告医生。', [], '', '60。同时询问有没有恶心、黄视。'],
  ['1', '症状缓解后，每天的食盐不超过多少？', ['5 克', '8 克', '10 克', '不必限制'], 'A', '限盐减少水钠潴留。'],
  ['1', '出院前，最要紧的是教会她什么？', ['每天称体重', '每天量体温', '每周验血糖', '多喝浓汤'], 'A', '两天内增加 2 公斤以上，说明体内积水，应尽早就诊。'],
]

/**
 * One question with eight parts at 2 points each. A part has at most four options, because the
 * letters come from 'ABCD'; the fill-in part has none and so an empty list.
 */
const wholeCase: Question = {
  id: 'case',
  type: '5',
  content: CASE,
  questList: parts.map(([type, content, options, userAnswer, why], at) => ({
    id: `case-${at + 1}`,
    type,
    typeName: `（${at + 1}）${kinds[type]}`,
    content: `<p>${content}</p>`,
    list: options.map((option, place) => ({ letter: 'ABCD'[place], content: option })),
    userAnswer,
    analysis: `<p>${why}</p>`,
    score: 2,
  })),
}

/** A paper as long as the real exam. */
export const practicePaper = () => paper('专业实务', longPaper().questions.map(published))

/**
 * Takes the 12 questions at positions 4 to 15 of the long paper and adds the case. The case's type
 * 5 decides its place among the groups, not its position in this list.
 */
export const skillsPaper = () =>
  paper('实践能力', [...longPaper().questions.slice(4, 16).map(published), wholeCase])
