/** The schools' websites. */
import type { HomeModuleRecord, OrgHonor } from '../../../src/kernel_module/api/paths'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { picture } from '../../static/pictures'

/** Has one block type twice, and one that the app doesn't know. */
const blocks = [
  { itemType: 'HpBanner', title: '校园掠影' },
  { itemType: 'HpOrgIntro', title: '关于我们' },
  { itemType: 'HpTeacherIntro', title: '名师团队' },
  { itemType: 'HpOrgHoner', title: '荣誉与见证' },
  { itemType: 'HpVirtualTour', title: '云上校园' },
  { itemType: 'HpTeacherIntro', title: '学服与教练' },
  { itemType: 'HpOrgContact', title: '联系我们' },
]

/**
 * Ids come from the org's code and the block's position, so they stay the same between calls and
 * differ for the two teacher blocks, which get positions 3 and 6. A block inserted further up
 * shifts the ids of all blocks after it.
 */
export const blocksOf = (org: Org): HomeModuleRecord[] =>
  blocks.map((block, at) => ({ id: id(`websiteItem${org.ocode}`, at + 1), ...block }))

interface Website {
  /** One string per paragraph. The folded text shows the first one. */
  intro: string[]
  /**
   * The first label also serves as the text of the first banner picture, so the list must not be
   * empty.
   */
  labels: string[]
  honors: OrgHonor[]
}

/**
 * The name goes only into the picture. The record itself carries just the photo and the optional
 * intro, so a caption that must appear as text belongs in intro.
 */
const award = (name: string, intro?: string): OrgHonor => ({ photo: picture('certificate', name), intro })
/**
 * Differs from award only in the kind of picture.
 */
const seen = (name: string, intro?: string): OrgHonor => ({ photo: picture('article', name), intro })

/**
 * The keys are the orgs' ocode values. An org needs an entry here before its introduction,
 * banners, honors or labels can be built, as the functions below read the fields without a check.
 */
const websites: Record<string, Website> = {
  zhixing: {
    labels: ['二十人小班', '专属学服', '夜班友好', '考不过免费重修'],
    intro: [
      '学堂创办于 2013 年，只做一件事：让已经在上班的人，把证考下来。',
      '我们的学员里有刚下夜班的护士、第三次报名教师资格的妈妈，也有四十岁重新拿起会计书的货车司机。所以课排在晚上八点，回放第二天早上六点前上线，讲义印出来就能带进病房。',
      '每二十位学员有一位专属学服老师，从第一次摸底到考前最后一晚都在群里。十二年来，一共 18,640 人从这里拿到了自己的第一张证书。',
    ],
    honors: [
      award('年度职业培训示范单位', '云桐市人社局，2024'),
      award('护考通过率第一名', '全市二十三家机构联评'),
      seen('社区急救课', '第 200 场社区急救课，讲师周以宁'),
      award('最受学员信赖学堂'),
      seen('毕业学员返校日', '每年五月，老学员回来给新同学讲上班后的事'),
    ],
  },
  chenghu: {
    labels: ['十二年公考', '逐句批改', '全真考场'],
    intro: [
      '澄湖公考书院从一间晚自习教室开始。头一年只有九个学生，七个上了岸。',
      '十二年后我们有了自己的楼，但还是只开公务员与事业单位两类课。题天天在变，写清楚、算明白、说得稳，这三件事没有变过。',
      '自习室从早七点开到晚十一点，灯是学生自己关的。',
    ],
    honors: [
      award('公考辅导优秀机构', '平江教育协会，2023'),
      seen('全真模拟考场', '八间全真面试考场，每天开放到晚上十点'),
      award('十年教龄教师奖', '沈怀瑾、林叙白'),
    ],
  },
  luxi: {
    labels: ['厨房课堂', '社区实习'],
    intro: ['鹿溪营养学院的课堂就在厨房里，作业是一日三餐。'],
    honors: [award('健康社区合作单位', '平峦市卫健委')],
  },
}

export const websiteOf = ({ ocode }: Org) => websites[ocode]

/** HTML as editors write it, with a picture wider than any phone and a script that the app must not run. */
export const introductionOf = (org: Org) => {
  // The first paragraph is kept apart because it shares its section with the picture, and the rest
  // fill a second section. With a single paragraph, as for luxi, that second section is present
  // but empty.
  const [first, ...others] = websiteOf(org).intro.map((text) => `<p>${text}</p>`)
  return `<section>${first}<p><img src="${picture('view', org.shortName, '欢迎来坐坐')}" style="width:1500px"></p></section>
<section>${others.join('')}</section><script>document.title = '${org.oname}'</script>`
}

/** Pictures of different shapes. */
export const bannersOf = (org: Org) => [
  { image: picture('view', org.shortName, websiteOf(org).labels[0]) },
  { image: picture('cover', org.shortName, '新学期') },
  { image: picture('view', org.shortName, '每周六开放日') },
]
