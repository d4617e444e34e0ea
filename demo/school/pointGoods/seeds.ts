/*
 * Holds the rewards of the points mall as plain data. The short rows of the list go through seed,
 * which fills in the running period and builds the HTML description from the row's text and the
 * instructions for its kind. pointGoodsOf later picks a school's entries and copies them, so an
 * exchange lowers the stock of the copy, not of these entries.
 */
import { moment, type Slot } from '../time'

export interface GoodSeed {
  name: string
  /** What happens after the exchange. */
  kind: 'activated' | 'shipped' | 'membership'
  /** In points. */
  price: number
  /**
   * Stock at the start. At 0 the good is still listed, but an exchange is refused, as with the
   * highlighters.
   */
  left: number
  /** When it's available. */
  period: Slot
  /** Length of a membership. */
  months?: number
  /** HTML. */
  content: string
  /** The only school that offers it. By default all do. */
  school?: string
}

/**
 * The offsets are days from today, so the three slots keep their meaning whenever the demo starts:
 * this one began 30 days ago and has 60 to go.
 */
const running: Slot = { startTime: moment(-30), endTime: moment(60) }
const over: Slot = { startTime: moment(-60), endTime: moment(-2) }
const ahead: Slot = { startTime: moment(5), endTime: moment(40) }

const HOW = {
  shipped: '兑换后 3 天内寄出，包邮；快递单号可在“我的订单”里查看。',
  activated: '兑换后立即生效，可在“我的订单”里查看。',
  membership: '兑换后立即开通；已经是会员的，有效期顺延。',
}

type Row = [name: string, kind: GoodSeed['kind'], price: number, left: number, about: string]

/**
 * Takes just period, months and school from the second argument. Without a school the field is
 * undefined, which the default in pointGoodsOf turns into a match for every school; null wouldn't
 * match. The about text goes into the HTML as it is, so special characters in it count as markup.
 */
const seed = (
  [name, kind, price, left, about]: Row,
  { period = running, months, school }: Partial<GoodSeed> = {},
): GoodSeed => ({
  name,
  kind,
  price,
  left,
  period,
  months,
  school,
  content: `<p>${about}</p><h3>兑换说明</h3><ul><li>${HOW[kind]}</li><li>每人限兑 1 份，学币兑换后不退回。</li></ul>`,
})

/**
 * Order matters: it determines the ids, and the statement after the list changes the entry at
 * index 3, the thermos mug. A row inserted above that would move the change to another good.
 */
export const goodSeeds: GoodSeed[] = [
  seed(['护理口袋卡片', 'shipped', 60, 128, '48 张防水卡片，常用数值和急救流程，刚好放进工作服口袋。'], {
    school: 'zhixing',
  }),
  seed(['学习会员月卡', 'membership', 180, 36, '会员课程免费学，为期一个月。'], { months: 1 }),
  seed(['押题资料包（电子版）', 'activated', 45, 999, '考前 7 天的 120 道题，附逐题讲解。']),
  seed(['不锈钢保温杯 & 杯刷', 'shipped', 150, 12, '500 毫升，夜班 6 小时后仍然烫口。']),
  seed(['知行帆布书包', 'shipped', 220, 8, '装得下两本教材、一台平板和一把伞。'], { school: 'zhixing' }),
  seed(['直播课插班券', 'activated', 90, 60, '任选一节正在进行的直播课旁听。']),
  seed(['荧光笔 5 支装', 'shipped', 30, 0, '不洇纸，五种颜色对应五遍复习。']),
  seed(['开学季笔记本', 'shipped', 40, 20, '康奈尔格式，150 页。'], { period: over }),
  seed(['备考台历', 'shipped', 35, 300, '每一页都写着距离考试还有多少天。'], { period: ahead }),
  seed(['学习会员年卡', 'membership', 1500, 10, '会员课程免费学，为期一年。'], { months: 12 }),
  seed(['模考加测机会', 'activated', 25, 500, '多考一次，成绩取高的那次。']),
  seed(['听诊器挂饰', 'shipped', 55, 46, '合金小挂件，可以挂在胸牌上。'], { school: 'zhixing' }),
  seed(['一对一答疑 20 分钟', 'activated', 120, 15, '和任课老师视频连线，带着错题来。']),
  seed(['护士表（带秒针）', 'shipped', 160, 22, '胸针式，夜光，数脉搏用得上。'], { school: 'zhixing' }),
  seed(['静音计时器', 'shipped', 70, 33, '自习室友好，到点只亮灯。']),
  seed(['真题打印券 100 页', 'activated', 20, 800, '学校自助打印机可用。']),
  seed(['颈枕', 'shipped', 110, 18, '午休 15 分钟，下午多听一节课。']),
  seed(['字帖：教案常用字', 'shipped', 38, 75, '面向教师资格证试讲板书。'], { school: 'zhixing' }),
  seed(['会计小算盘摆件', 'shipped', 66, 9, '黄铜，能拨动，能镇纸。'], { school: 'zhixing' }),
  seed(['考前减压直播席位', 'activated', 15, 240, '心理老师带你做 30 分钟放松练习。']),
  seed(['学习会员季卡', 'membership', 480, 25, '会员课程免费学，为期三个月。'], { months: 3 }),
  seed(['蓝牙耳机收纳盒', 'shipped', 28, 64, '硬壳，带挂绳。']),
  seed(['便携小台灯', 'shipped', 130, 14, '三档色温，充一次电用一周。']),
  seed(['错题本活页 200 张', 'shipped', 48, 90, '打孔适配常见活页夹。']),
  seed(['简历精修一次', 'activated', 140, 30, '就业老师逐句修改，两天内返回。']),
  seed(['毕业合影相框', 'shipped', 85, 40, '实木，7 寸。'], { period: ahead }),
  seed(['申论格子纸 100 张', 'shipped', 30, 260, '和答题卡一样的格子，一行 25 个字。'], {
    school: 'chenghu',
  }),
  seed(['速算口袋手册', 'shipped', 60, 140, '截位、首数、常用分数，等车时翻两页。'], { school: 'chenghu' }),
  seed(['面试沙漏', 'shipped', 55, 38, '三分钟翻一次，正好答一道题。'], { school: 'chenghu' }),
  seed(['模拟面试一场', 'activated', 140, 16, '三位考官，全程录像，当晚收到点评。'], { school: 'chenghu' }),
]

/** Unsafe HTML from outside: the app must show the text and run no script. */
goodSeeds[3].content += `<img src="data:," onerror="document.title='!'"><script>document.title='!'</script>`
