import type { TeacherSeed } from './seeds'

/** Each school's teachers, who sign in as staff. The first one is the consultant. */
export const teacherSeeds: Record<string, TeacherSeed[]> = {
  zhixing: [
    {
      name: '苏听澜',
      sex: 'woman',
      telphone: '13800000009',
      voiceLength: 35,
      position: '首席学服老师',
      labels: ['耐心细致', '有问必答', '十年护考辅导'],
      intro: [
        '从第一次摸底到考前最后一晚，我会一直在群里。',
        '擅长把厚书读薄：每周一张复习地图，先抓高频，再补短板。',
      ],
    },
    {
      name: '顾行舟',
      sex: 'man',
      voiceLength: 12,
      position: '基础护理学主讲',
      labels: ['临床出身', '板书控', '操作满分'],
      intro: [
        '三级医院护理部工作八年，带教过六百多名实习护士。',
        '我的课不背口诀，先弄清“为什么要这样做”，题目自然就会了。',
      ],
    },
    {
      name: '许念安',
      sex: 'woman',
      position: '内科护理学主讲',
      labels: ['逻辑清晰', '病例教学', '语速友好'],
      intro: [
        '把每个病种讲成一个病人的故事，让知识点有处安放。',
        '她的循环系统专题，是历年学员打分最高的一讲。',
      ],
    },
    {
      name: '周以宁',
      sex: 'man',
      position: '外科与急救主讲',
      labels: ['实战派', '急救培训师', '幽默'],
      intro: ['红十字救护培训师，累计开展社区急救课 200 余场。', '课堂上你会真的按一次胸外按压，数到三十。'],
    },
    {
      name: '叶疏桐',
      sex: 'woman',
      position: '儿科护理学主讲',
      labels: ['温柔坚定', '图表达人', '思维导图'],
      intro: ['擅长用一张生长曲线串起整本儿科护理学。'],
    },
    {
      name: '温如初',
      sex: 'man',
      position: '药学综合主讲',
      labels: ['记忆法', '真题研究', '严谨'],
      intro: ['二十套真题翻烂了三遍，只讲会考的和该会的。'],
    },
    {
      name: '秦望舒',
      sex: 'woman',
      position: '教育知识与能力主讲',
      labels: ['金句多', '面试教练', '亲和力'],
      intro: ['做过十年中学班主任，懂考题，更懂课堂。'],
    },
    {
      name: '梁知非',
      sex: 'man',
      position: '综合素质主讲',
      labels: ['写作批改', '高效', '框架感'],
      intro: ['每年亲手批改两千多篇作文，知道阅卷人想看到什么。'],
    },
    {
      name: '江晚照',
      sex: 'woman',
      position: '班主任',
      labels: ['督学', '暖心', '早八报到'],
      intro: ['负责打卡、答疑分发和考试报名提醒，早上八点准时出现。'],
    },
  ],
  chenghu: [
    {
      name: '沈怀瑾',
      sex: 'man',
      voiceLength: 24,
      position: '行测主讲',
      labels: ['速算', '图形推理', '稳'],
      intro: ['十二年行测教学，主张“先放弃，再拿分”。'],
    },
    {
      name: '林叙白',
      sex: 'man',
      voiceLength: 48,
      position: '申论主讲',
      labels: ['文字干净', '逐句批改', '机关经历'],
      intro: ['在机关写了七年材料，现在教大家把话说清楚。'],
    },
    {
      name: '宋时微',
      sex: 'woman',
      position: '面试教练',
      labels: ['气场', '模拟考场', '复盘'],
      intro: ['每一场模拟都录像，每一次复盘只改一件事。'],
    },
  ],
  luxi: [
    {
      name: '陶青禾',
      sex: 'woman',
      position: '营养学主讲',
      labels: ['会做饭', '讲食物', '接地气'],
      intro: ['课堂在厨房里，作业是一日三餐。'],
    },
    {
      name: '白露生',
      sex: 'man',
      position: '健康管理主讲',
      labels: ['数据派', '慢病管理', '亲切'],
      intro: ['陪三百个家庭把体检单上的箭头变少。'],
    },
  ],
}
