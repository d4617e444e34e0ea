/**
 * Describes one post and holds the posts of three schools as plain data, keyed by ocode. newsOf
 * gives each entry an id from its place in the list, and shownNews prepares it for the app. A
 * school without a key here would make newsOf throw. Optional fields do more than fill a gap:
 * likes also sets how many comments are generated, films switches the post to video, and offer
 * must equal a product's name exactly or the link stays empty. The first post of a list is also
 * the one that POST getOrgDynamicInfo shows.
 */
export interface NewsSeed {
  /**
   * Also names pictures when photos is missing: both the cover and the picture inside the article
   * are then made from the title, as for the posts with films. With photos, the cover uses the
   * first name and the article the last, so the order of the names matters.
   */
  title: string
  /**
   * Counted back from the current day, so the posts never grow old: 0 is released today at 10:30,
   * 3 three days earlier. Nothing sorts the lists later. A new post has to be placed by this
   * number, smallest first, to keep the newest on top.
   */
  daysAgo: number
  /** One string per paragraph. */
  text: string[]
  /** what its pictures show. By default it has none */
  photos?: string[]
  /** the number of videos, which replace the pictures */
  films?: number
  /** the number of likes at the start. Without it, users can't like the post */
  likes?: number
  /** the name of a product to link to */
  offer?: string
}

/** The schools' news, newest first. */
export const newsSeeds: Record<string, NewsSeed[]> = {
  zhixing: [
    {
      title: '备考第一赞：三十个赞，领走你的冲刺班名额',
      daysAgo: 0,
      likes: 26,
      photos: ['集赞活动', '冲刺班教室', '领奖的同学'],
      offer: '备考第一赞',
      text: [
        '新一期开班，我们把三样东西放上了桌：一份新同学见面礼、一张冲刺班专享券，还有三十个空着的赞。',
        '请五位朋友点赞，就能打开第一份奖励；集满三十个，冲刺班的座位给你留着。奖励领完为止。',
      ],
    },
    {
      title: '我们与临溪区人民医院共建实训基地，首批学员本周进入病房跟岗',
      daysAgo: 1,
      likes: 38,
      photos: ['共建实训基地', '病房跟岗', '护士站交班', '操作示教室'],
      text: [
        '上周五下午，实训基地的牌子挂在了住院部三楼。带教的是七位护龄超过十年的老师。',
        '首批十二位学员从今天早上的交班开始跟岗。第一天的任务只有一件：记住每一位病人的名字。',
      ],
    },
    {
      title: '周老师的第 200 场社区急救课',
      daysAgo: 3,
      likes: 31,
      films: 2,
      text: [
        '二百场课，四千多双手按过同一个模型。周以宁老师说，他只想让更多人敢伸手。',
        '视频里是最近两场的片段：怎样判断意识，怎样按到第三十下还不乱。',
      ],
    },
    {
      title: '自习室新到四十盏护眼灯',
      daysAgo: 5,
      photos: ['自习室'],
      text: ['旧灯用了六年，今天退休。新灯不闪，也不热，晚上十一点前都亮着。'],
    },
    {
      title: '护考全程系统班新一期开放报名',
      daysAgo: 6,
      likes: 19,
      photos: ['系统班开课', '讲义'],
      offer: '护考全程系统班',
      text: [
        '新一期从基础护理讲到实践能力，一共三十二次直播，每一次都有回放。',
        '在职的同学不用赶时间：周末班与晚间班的内容完全一样。',
      ],
    },
    {
      title: '一位夜班护士的三本笔记',
      daysAgo: 8,
      likes: 42,
      photos: ['三本笔记'],
      text: [
        '第一本记错题，第二本记病人，第三本只写了一句话：“明天也来。”',
        '她上个月拿到了证书。笔记捐给了图书角，想看的同学可以来借。',
      ],
    },
    {
      title: '包饺子比赛，学服老师输给了会计班',
      daysAgo: 10,
      likes: 24,
      photos: ['包饺子', '饺子'],
      text: ['比赛规则是十分钟包多少。会计班赢了，因为他们一直在数。'],
    },
    {
      title: '操作考核室延长开放到晚上九点',
      daysAgo: 12,
      likes: 15,
      photos: ['操作考核室'],
      text: ['考前六周，操作考核室每天开放到晚上九点。进门请先洗手，出门请把模型盖好。'],
    },
    {
      title: '教师资格面试模拟周：八间教室，一百二十场试讲',
      daysAgo: 15,
      likes: 28,
      photos: ['面试模拟', '试讲'],
      text: ['每场试讲十分钟，三位老师打分，当场给建议。紧张是正常的，第二场会好很多。'],
    },
    {
      title: '图书角换了新书架',
      daysAgo: 17,
      likes: 9,
      photos: ['图书角'],
      text: ['新书架是往届学员做的木工。第三层留给你们捐的笔记。'],
    },
    {
      title: '给所有在考场外等人的家属',
      daysAgo: 20,
      likes: 35,
      photos: ['考场外'],
      text: ['我们在考点门口准备了热水和椅子。您不用说加油，坐着就很好。'],
    },
    {
      title: '会计实操周开课，带上你的计算器',
      daysAgo: 23,
      likes: 12,
      photos: ['会计实操'],
      text: ['一家虚构的小公司，一个月的真实票据。周五下午，账要平。'],
    },
    {
      title: '楼顶花园的薄荷可以摘了',
      daysAgo: 26,
      likes: 21,
      photos: ['楼顶花园'],
      text: ['泡水提神，比第三杯咖啡好。一次两片，留一点给晚课的同学。'],
    },
    {
      title: '运动会照片出来了',
      daysAgo: 30,
      likes: 27,
      photos: ['运动会', '接力', '拔河'],
      text: ['学服组拔河第一，接力倒数第一。照片已经挂在二楼走廊。'],
    },
    {
      title: '新学期校历公布',
      daysAgo: 34,
      likes: 14,
      photos: ['校历'],
      text: ['开学、模考、报名和放假都写在上面了。打印出来贴在冰箱上，家里人也能看见。'],
    },
    {
      title: '老学员返校日：上班以后的事',
      daysAgo: 38,
      likes: 33,
      photos: ['返校日'],
      text: ['十一位已经上岗的学员回来讲了第一年。最常出现的一句话是：先把手洗干净。'],
    },
    {
      title: '学堂搬了新家',
      daysAgo: 45,
      likes: 40,
      photos: ['新教学楼'],
      text: ['书院路 18 号，知行楼三层。电梯有点慢，楼梯上有往届学员写的鼓励。'],
    },
  ],
  chenghu: [
    {
      title: '全真面试考场本周起每天开放',
      daysAgo: 1,
      likes: 22,
      photos: ['面试考场', '候考室'],
      text: [
        '八间考场，和真的一样安静。预约后请提前十分钟到候考室。',
        '每场结束，考官会把扣分的地方写在你的草稿纸背面。',
      ],
    },
    {
      title: '沈老师的申论晚课加开一场',
      daysAgo: 4,
      likes: 17,
      films: 1,
      text: ['上周教室坐满了，有同学站着听完两个小时。这周加开一场，座位管够。'],
    },
    {
      title: '书院的灯',
      daysAgo: 9,
      likes: 30,
      photos: ['晚自习'],
      text: ['自习室的灯十二年来都是学生自己关的。昨晚最后一位走的同学，在开关旁边贴了一张谢谢。'],
    },
  ],
  luxi: [
    {
      title: '厨房课堂的第一锅养生粥',
      daysAgo: 2,
      likes: 11,
      photos: ['养生粥', '厨房课堂'],
      text: ['小米、南瓜和一点点姜。课堂上煮了三锅，一勺都没有剩下。'],
    },
  ],
}
