import { kept } from '../lib/state'
import { id } from './ids'
import type { Org } from './orgs'

export interface Teacher {
  id: string
  name: string
  photo: string
  position: string
  labelList: string
  intro: string
  mobile: string
  wechat: string
}

type Seed = [name: string, position: string, labels: string, ...intro: string[]]

const seeds: Record<string, Seed[]> = {
  zhixing: [
    [
      '苏听澜',
      '首席学服老师',
      '耐心细致,有问必答,十年护考辅导',
      '从第一次摸底到考前最后一晚，我会一直在群里。',
      '擅长把厚书读薄：每周一张复习地图，先抓高频，再补短板。',
    ],
    [
      '顾行舟',
      '基础护理学主讲',
      '临床出身,板书控,操作满分',
      '三级医院护理部工作八年，带教过六百多名实习护士。',
      '我的课不背口诀，先弄清“为什么要这样做”，题目自然就会了。',
    ],
    [
      '许念安',
      '内科护理学主讲',
      '逻辑清晰,病例教学,语速友好',
      '把每个病种讲成一个病人的故事，让知识点有处安放。',
      '她的循环系统专题，是历年学员打分最高的一讲。',
    ],
    [
      '周以宁',
      '外科与急救主讲',
      '实战派,急救培训师,幽默',
      '红十字救护培训师，累计开展社区急救课 200 余场。',
      '课堂上你会真的按一次胸外按压，数到三十。',
    ],
    ['叶疏桐', '儿科护理学主讲', '温柔坚定,图表达人,思维导图', '擅长用一张生长曲线串起整本儿科护理学。'],
    ['温如初', '药学综合主讲', '记忆法,真题研究,严谨', '二十套真题翻烂了三遍，只讲会考的和该会的。'],
    ['秦望舒', '教育知识与能力主讲', '金句多,面试教练,亲和力', '做过十年中学班主任，懂考题，更懂课堂。'],
    ['梁知非', '综合素质主讲', '写作批改,高效,框架感', '每年亲手批改两千多篇作文，知道阅卷人想看到什么。'],
    ['江晚照', '班主任', '督学,暖心,早八报到', '负责打卡、答疑分发和考试报名提醒，早上八点准时出现。'],
  ],
  chenghu: [
    ['沈怀瑾', '行测主讲', '速算,图形推理,稳', '十二年行测教学，主张“先放弃，再拿分”。'],
    ['林叙白', '申论主讲', '文字干净,逐句批改,机关经历', '在机关写了七年材料，现在教大家把话说清楚。'],
    ['宋时微', '面试教练', '气场,模拟考场,复盘', '每一场模拟都录像，每一次复盘只改一件事。'],
  ],
  luxi: [
    ['陶青禾', '营养学主讲', '会做饭,讲食物,接地气', '课堂在厨房里，作业是一日三餐。'],
    ['白露生', '健康管理主讲', '数据派,慢病管理,亲切', '陪三百个家庭把体检单上的箭头变少。'],
  ],
}

export const teachersOf = kept((org: Org): Teacher[] =>
  seeds[org.ocode].map(([name, position, labelList, ...intro], at) => ({
    id: id(`teacher${org.ocode}`, at + 1),
    name,
    position,
    labelList,
    photo: `/cdn/data/img/avatar/teacher-${name}.png`,
    intro: introduction(name, intro),
    mobile: `1380000${String(1000 + at)}`,
    wechat: `${org.ocode}-teacher${at + 1}`,
  })),
)

/** As editors write them: sections, wide pictures, and a script that no reader may run. */
const introduction = (name: string, lines: string[]) =>
  `<section style="font-size:16px">${lines.map((line) => `<p>${line}</p>`).join('')}
<p><img src="/cdn/data/img/photo/${name}的课堂.png" style="width:1200px" /></p></section>
<script>document.title = '${name}'</script>`

export const teacher = (org: Org, name: string) =>
  teachersOf(org).find((one) => one.name === name) ?? teachersOf(org)[0]
