/** Information about the school and its teachers, for its website and start page. */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { hash } from '../lib/hash'
import { gateway } from '../lib/gateway'
import { kept } from '../lib/state'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import { portrait, type User } from '../school/people'
import { learners } from '../school/people/learners'
import { type Teacher, teachersOf } from '../school/teachers'
import { teacherIdIn } from './startPage/modules'
import { bannersOf, blocksOf, introductionOf, websiteOf } from './website/records'

/** The teacher that a module of the start page introduces. By default the consultant. */
const introducedBy = (org: Org, itemId: string): Teacher => {
  // The fallback also covers an id that none of this org's teachers has, so the first teacher in
  // the list must be the one to show by default.
  const teachers = teachersOf(org)
  return teachers.find(({ id }) => id === teacherIdIn(org, itemId)) ?? teachers[0]
}

/** Ids of teachers' labels that the user likes. */
const likedLabelsOf = kept((_user: User) => new Set<string>())

/**
 * Splits the comma-separated labels and drops empty parts before numbering, so 'a,,b' gives two
 * labels with the positions 1 and 2.
 */
const labelsOf = (teacher: Teacher, user: User) =>
  teacher.labelList
    .split(',')
    .filter(Boolean)
    .map((label, at) => {
      // The id depends on the teacher and the label's position. likeUserLabel stores these ids, so
      // reordering a teacher's labels would move existing likes to other labels.
      const labelId = id(`label${teacher.id}`, at + 1)
      const isLiked = likedLabelsOf(user).has(labelId)
      return {
        labelId,
        label,
        likeStatus: flag(isLiked),
        likeNumber: hash(teacher.id + label, 90) + 3 + Number(isLiked),
      }
    })

const verdicts = [
  '上了三次课，终于敢说自己会写申论了。',
  '批改比我写得还长，每一句都有道理。',
  '语速不快，笔记跟得上。',
  '周日晚上十一点还在回消息，佩服。',
  '面试前帮我改了四版自我介绍。',
  '希望多开几节晚课。',
  '第一个让我觉得公文有意思的老师。',
]

const evaluationsOf = (teacher: Teacher) =>
  verdicts.map((evaluationTest, at) => {
    // The hash picks a fixed starting learner for each teacher, and the seven verdicts go to the
    // learners that follow, wrapping round at the end. With 20 learners and a start of 18, the
    // places are 18, 19, 0, 1, 2, 3 and 4.
    const learner = learners[(hash(teacher.id, learners.length) + at) % learners.length]
    return { userPhoto: portrait(learner), userName: learner.nickName, evaluationTest }
  })

export default gateway({
  getOrgItem: ({ org }) => ({ comCardItemList: blocksOf(org) }),
  getOrgBanner: ({ org }) => bannersOf(org),
  getOrgInfo: ({ org }) => ({ info: introductionOf(org) }),
  getOrgHonor: ({ org }) => websiteOf(org).honors,
  getOrgContact: ({ org }) => ({ hotLine: org.telphone, address: org.address }),
  // The website's second group shows the last teachers of the list, who look after the learners.
  getOrgTeacherList: ({ org, query }) => {
    // The two teacher blocks share one itemType, so only their ids tell them apart. The lookup of
    // groups[1] below needs the list of blocks to keep at least two of them.
    const groups = blocksOf(org).filter(({ itemType }) => itemType === 'HpTeacherIntro')
    const teachers = teachersOf(org)
    // The two groups can overlap: with six teachers, the fifth is in both.
    return query.itemId === groups[1].id ? teachers.slice(-2) : teachers.slice(0, 5)
  },

  getOrgNameAndLabel: ({ org }) => ({
    orgId: org.id,
    orgName: org.oname,
    orgLogo: org.logo,
    orgLabelList: websiteOf(org).labels.map((orgLabel) => ({ orgLabel })),
    orgInfoText: introductionOf(org),
    videoLink: [],
  }),
  getTeacherIntro: ({ org, query, user }) => {
    const teacher = introducedBy(org, query.itemId)
    return {
      teacherPhoto: teacher.photo,
      resources: teacher.voice,
      resourcesDate: teacher.voiceLength,
      intro: teacher.intro,
      labelList: labelsOf(teacher, user),
      evaluationList: evaluationsOf(teacher),
    }
  },
  likeUserLabel: ({ body, user }) => {
    const liked = likedLabelsOf(user)
    // delete returns true only if the id was there, so a liked label loses its like and any other
    // gains one. A second call undoes the first.
    if (!liked.delete(body.labelId)) liked.add(body.labelId)
    return null
  },
})
