/** Question types other than simple multiple choice. */
import type { EntryLine, ExamQuestion } from '../../../src/kernel_module/exam/records'

/**
 * A seed has no id, so the code that turns it into an ExamQuestion has to add one. The questions
 * inside wholeCase are different: they are list entries of a seed and bring their own ids, such as
 * 'position'.
 */
export type QuestionSeed = Omit<ExamQuestion, 'id'>

/**
 * An option's place in the list picks its letter here, so a list can have six options. A seventh
 * would get undefined as its letter, and no answerOption could name it.
 */
const letters = 'ABCDEF'
/**
 * Letters follow the order of the arguments, so moving or inserting an option means changing the
 * question's answerOption too. With four texts, the last one gets 'D'.
 */
const items = (...texts: string[]) => texts.map((content, at) => ({ letter: letters[at], content }))
/**
 * Blanks count from '1' to match the marks （1） and （2） in the question's content. The right text
 * sits in each list entry, which is why the fill-in questions have no answerOption of their own.
 */
const blanks = (...rights: string[]) =>
  rights.map((answerOption, at) => ({ letter: String(at + 1), answerOption }))

/** The right lines of an accounting entry, each with its account's class. */
const entry = (...lines: [side: '借' | '贷', type: string, subType: string, option: string][]): EntryLine[] =>
  lines.map(([side, type, subType, option]) => ({ jd: side === '借' ? '0' : '1', type, subType, option }))

/**
 * answerOption joins the letters of all right options with commas, without spaces and in list
 * order. In the first question 'A,B,D' leaves out C, the option about poor circulation.
 */
export const multiple: QuestionSeed[] = [
  {
    type: '2',
    content: '<p>下列哪些情况应当<strong>禁忌</strong>使用热水袋？</p>',
    list: items('急腹症诊断未明', '面部危险三角区感染', '末梢循环不良、足部发冷', '软组织挫伤后 24 小时内'),
    answerOption: 'A,B,D',
    analysis: '<p>热疗掩盖急腹症病情，使危险三角区感染扩散，并加重新鲜挫伤的出血。</p>',
  },
  {
    type: '2',
    content: '<p>给药时“三查”指的是哪些时刻？</p>',
    list: items('操作前', '操作中', '操作后', '交班时'),
    answerOption: 'A,B,C',
    analysis: '<p>三查：操作前、中、后。八对：床号、姓名、药名、浓度、剂量、方法、时间、有效期。</p>',
  },
  {
    type: '2',
    content: '<p>右心衰竭的体征包括：</p>',
    list: items('颈静脉怒张', '肝大', '双下肢水肿', '两肺底湿啰音'),
    answerOption: 'A,B,C',
    analysis: '<p>两肺底湿啰音来自肺淤血，是左心衰竭的体征。</p>',
  },
]

/**
 * The list is deliberately not in the right order, and answerOption gives the letters in the order
 * that is right. 'B,E,C,A,D' in the first question reads 评估, 诊断, 计划, 实施, 评价, the same sequence as
 * in its analysis.
 */
export const sorting: QuestionSeed[] = [
  {
    type: '6',
    content: '<p>把护理程序的五个步骤排成正确的顺序。</p>',
    list: items('实施', '评估', '计划', '评价', '诊断'),
    answerOption: 'B,E,C,A,D',
    analysis: '<p>评估 → 诊断 → 计划 → 实施 → 评价，评价的结果又进入新的评估。</p>',
  },
  {
    type: '6',
    content: '<p>发现有人倒地不起，按先后顺序排列：</p>',
    list: items('胸外按压', '判断意识和呼吸', '呼救并取除颤器', '确认环境安全'),
    answerOption: 'D,B,C,A',
    analysis: '<p>先保证自己安全，再判断、呼救，然后立即开始按压。</p>',
  },
]

/**
 * Both lists are lettered from A independently. The place in answerOption stands for an entry of
 * list, and the letter there for an entry of list2: 'B,C,A' matches A with 半坐卧位, B with 中凹卧位 and C
 * with 头低足高位. list2 may be longer, so D stays unused here.
 */
export const matching: QuestionSeed[] = [
  {
    type: '7',
    content: '<p>为每种情况选择合适的卧位。</p>',
    list: items('心力衰竭、呼吸困难', '休克', '胎膜早破'),
    list2: items('头低足高位', '半坐卧位', '中凹卧位', '俯卧位'),
    answerOption: 'B,C,A',
    analysis: '<p>中凹卧位抬高头胸和下肢，既利于呼吸又利于静脉回流。</p>',
  },
]

/**
 * Each mark in content needs one argument of blanks, in the same order. In the first question （1）
 * is 120 and （2） is 30.
 */
export const filling: QuestionSeed[] = [
  {
    type: '4',
    content: '<p>成人心肺复苏：按压频率每分钟 100～（1）次，按压与通气之比为（2）∶2。</p>',
    list: blanks('120', '30'),
    analysis: '<p>每分钟 100～120 次，30 次按压后做 2 次人工呼吸。</p>',
  },
  {
    type: '4',
    content: '<p>血液的 pH 值低于（1）称为酸中毒，高于（2）称为碱中毒。</p>',
    list: blanks('7.35', '7.45'),
    analysis: '<p>正常人血液 pH 为 7.35～7.45。</p>',
  },
]

/**
 * Here answerOption is a list of entry lines instead of a string of letters. The debit line
 * becomes { jd: '0', type: '40', subType: '6602', option: '120' } and the credit line gets jd '1'.
 * Both carry the same amount, so the entry balances.
 */
export const entries: QuestionSeed[] = [
  {
    type: '8',
    content: '<p>护理站用现金购买办公用品 <strong>120</strong> 元，请写出会计分录。</p>',
    answerOption: entry(['借', '40', '6602', '120'], ['贷', '10', '1001', '120']),
    analysis: '<p>费用增加记借方“管理费用”，现金减少记贷方“库存现金”。</p>',
  },
]

/** A case with one question of each kind. */
export const wholeCase: QuestionSeed = {
  type: '5',
  content:
    '<p>王先生，68 岁，因<strong>气促、双下肢水肿 3 天</strong>入院。脉搏 108 次/分，呼吸 26 次/分，血压 150/95 mmHg。</p><p>护士长请你完成入院护理，并登记护理站的支出。</p>',
  analysis: '',
  list: [
    {
      id: 'position',
      type: '1',
      subType: 5,
      content: '王先生最适宜的体位是？',
      list: items('平卧位', '半坐卧位', '俯卧位', '头低足高位'),
      answerOption: 'B',
      analysis: '<p>半坐卧位减少回心血量，减轻肺淤血。</p>',
    },
    {
      id: 'signs',
      type: '2',
      subType: 3,
      content: '哪些数值高于正常？',
      list: items('脉搏', '呼吸', '血压'),
      answerOption: 'A,B,C',
      analysis: '<p>三项都高于成人安静时的正常范围。</p>',
    },
    {
      id: 'salt',
      type: '3',
      subType: 4,
      content: '他应当低盐饮食。',
      list: [
        { letter: 'T', content: '正确' },
        { letter: 'F', content: '错误' },
      ],
      answerOption: 'T',
      analysis: '<p>每天食盐一般不超过 5 克。</p>',
    },
    {
      id: 'oxygen',
      type: '4',
      subType: 2,
      content: '遵医嘱吸氧，（1）小时后复查血氧饱和度，目标不低于（2）%。',
      list: blanks('1', '95'),
      analysis: '<p>按本例医嘱：1 小时后复查，不低于 95%。</p>',
    },
    {
      id: 'steps',
      type: '6',
      subType: 6,
      content: '把接待新病人的步骤排好。',
      list: items('介绍病室环境', '核对身份', '测量生命体征'),
      answerOption: 'B,C,A',
      analysis: '<p>先核对身份，病情允许时最后介绍环境。</p>',
    },
    {
      id: 'drugs',
      type: '7',
      subType: 7,
      content: '为每种药选择要观察的内容。',
      list: items('洋地黄', '呋塞米'),
      list2: items('尿量与血钾', '心率'),
      answerOption: 'B,A',
      analysis: '<p>洋地黄前测心率，利尿药注意低血钾。</p>',
    },
    {
      id: 'level',
      type: '1',
      subType: 8,
      content: '他的护理级别是？',
      list: items('特级护理', '一级护理', '三级护理'),
      answerOption: 'B',
      analysis: '<p>病情趋向稳定的重症病人，一级护理，每小时巡视。</p>',
    },
    {
      id: 'expense',
      type: '8',
      subType: 1,
      content: '用银行存款支付氧气瓶检修费 300 元，写出分录。',
      answerOption: entry(['借', '40', '6602', '300'], ['贷', '10', '1002', '300']),
      analysis: '<p>检修费计入管理费用，由银行存款支付。</p>',
    },
    {
      id: 'words',
      type: '9',
      subType: 9,
      content: '用一句话告诉他为什么要记录尿量。',
      answerOption: '了解心功能和利尿效果',
      analysis: '<p>尿量反映肾灌注与利尿药的效果，说到其中一点即可。</p>',
    },
  ],
}
