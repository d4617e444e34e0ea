/** Consultants' business cards: on the start page, in the learner's card holder, and in their owners' editor. */
import type { ConsultantProfile, TeacherInfo } from '../../src/kernel_module/api/paths'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { id } from '../school/ids'
import { hasLiked, type Like, like, likesOf, photosOf } from '../school/likes'
import type { Org } from '../school/orgs'
import type { School } from '../school/school'
import { type Teacher, teachersOf } from '../school/teachers'
import { likesOfNews, newsNamed } from './news/records'
import { teacherIdIn } from './startPage/modules'

/** Likes that consultants have added to their own card. */
const addedLikes = kept((_teacher: Teacher) => ({ count: 0 }))

/**
 * The card's number is derived from the teacher's id, so it needn't be stored. Likes that
 * consultants add themselves aren't in this list.
 */
const likesOfCard = (org: Org, teacherId: string) => likesOf(org, teacherId, 12 + hash(teacherId, 30))

/** The start page shows the consultant whose card brought the user here. */
function cardOwner({ org, user, query }: Call): Teacher {
  const teachers = teachersOf(org)
  // Finds only teachers of the current school. An id from elsewhere, or none, gives undefined, and
  // the next choice applies.
  const named = (wanted?: string) => teachers.find(({ id }) => id === wanted)
  // The order is the consultant who brought the user, then the one set in the page's module, then
  // the school's first. The last choice requires that the school has a teacher.
  return named(user.virtualHandleUserId) ?? named(teacherIdIn(org, query.itemId)) ?? teachers[0]
}

/**
 * The number of likes adds the consultant's own extra to the listed ones: 20 likes and an extra of
 * 5 show 25. The photos only come from the listed ones, as the extra is a mere number without
 * people.
 */
function cardFor(call: Call): TeacherInfo {
  const { org, user } = call
  const teacher = cardOwner(call)
  const likes = likesOfCard(org, teacher.id)
  return {
    teacherId: teacher.id,
    teacherName: teacher.name,
    teacherPhoto: teacher.photo,
    position: teacher.position,
    telphone: teacher.mobile,
    wechatNumber: teacher.wechat,
    address: org.address,
    orgId: org.id,
    orgName: org.oname,
    orgLogo: org.logo,
    orgSchoolName: org.ocode === 'luxi' ? '' : `${org.shortName}总校`,
    likesNumber: likes.length + addedLikes(teacher).count,
    likeStatus: flag(hasLiked(likes, user)),
    browseLogs: photosOf(likes),
    imUserId: `agent-${teacher.id}`,
    imGroupId: `advice-${org.ocode}`,
  }
}

/**
 * A user is a consultant if a teacher of the current school has the same id. So the editor fails
 * for consultants who are visiting another school.
 */
const ownCard = ({ org, user, fail }: Call): Teacher =>
  teachersOf(org).find(({ id }) => id === user.id) ?? fail(0, '您还不是咨询师')

/**
 * Labels are stored as one text with commas: "a,b" becomes two labels. Splitting an empty text
 * gives one empty part, which the filter removes.
 */
const profileOf = (org: Org, teacher: Teacher): ConsultantProfile & { id: string } => ({
  id: teacher.id,
  photo: teacher.photo,
  realName: teacher.name,
  position: teacher.position,
  telphone: teacher.mobile,
  wechatNumber: teacher.wechat,
  virtualLikeCount: addedLikes(teacher).count,
  address: org.address,
  labelList: teacher.labelList
    .split(',')
    .filter(Boolean)
    .map((label) => ({ label })),
  intro: teacher.intro,
  resources: teacher.voice,
  resourcesDate: teacher.voiceLength,
})

/**
 * Keeps the school next to the teacher, because a holder mixes schools and the list shows each
 * card's own.
 */
interface HeldCard {
  id: string
  org: Org
  from: Teacher
}

/** A learner's card holder is the same in all schools. */
const cardsIn = kept((_school: School) => new Map<string, HeldCard[]>())

/**
 * The holder is filled at the first request with the teachers of all the schools, and the same
 * array is returned from then on. An emptied holder still counts as known, so deleted cards don't
 * come back.
 */
function cardsOf({ school, user }: Call): HeldCard[] {
  const all = cardsIn(school)
  const known = all.get(user.id)
  if (known) return known
  const met = school.orgs.flatMap((org) => teachersOf(org).map((from) => ({ org, from })))
  // Mixes cards of other schools with those of the learner's own.
  const sorted = met.toSorted((one, other) => hash(one.from.id, 97) - hash(other.from.id, 97))
  // Numbered after sorting, once. Later deletions leave the other cards' ids as they are.
  const cards = sorted.map((card, at) => ({ id: id(`card${user.id}`, at + 1), ...card }))
  all.set(user.id, cards)
  return cards
}

/** Old cards only have the school's code, and no ids. */
const schoolOf = ({ ocode, oid }: Org) =>
  ocode === 'luxi' ? { licenseCode: ocode } : { oid, sid: '', licenseCode: ocode }

const NEWS = '4'

/** The likes of a business card or a news post. */
function likesAsked({ org, school, body, fail }: Call, id: string): Like[] {
  // Any other type is taken as a business card, whose id is the teacher's.
  if (body.type !== NEWS) return likesOfCard(org, id)
  // What newsNamed finds is spread into the arguments of likesOfNews, so its order must match
  // them.
  return likesOfNews(...(newsNamed(school, id) ?? fail(0, '动态已删除')))
}

export default gateway({
  getOrgTeacherInfo: cardFor,
  getStuCard: (call) =>
    paged(
      cardsOf(call).map(({ id, org, from }) => ({
        id,
        userId: from.id,
        ...schoolOf(org),
        orgName: org.oname,
        photo: from.photo,
        realName: from.name,
        telphone: from.mobile,
      })),
      call.query,
    ),
  deleteCard: (call) => {
    const cards = cardsOf(call)
    // The app names the card by its teacher's id, which getStuCard sends as userId, not by the
    // card's own id.
    const at = cards.findIndex(({ from }) => from.id === call.query.userId)
    if (at < 0) return call.fail(0, '名片不存在')
    // Removes the card from the very array that cardsIn holds. A filtered copy would be lost after
    // this request.
    cards.splice(at, 1)
    return null
  },

  getOwnCard: (call) => profileOf(call.org, ownCard(call)),
  updateOwnCard: (call) => {
    const teacher = ownCard(call)
    const profile = call.json<ConsultantProfile>()
    // Accepts 5 to 20 digits or hyphens; a missing number fails as empty text. Being first, the
    // check leaves the teacher unchanged when it fails.
    if (!/^[\d-]{5,20}$/.test(profile.telphone ?? '')) return call.fail(0, '手机号码格式不正确')
    // Changes the teacher object in place, because addedLikes is kept by that object. The labels
    // may come as one value or a list, of texts or objects, and end up as the text with commas
    // that profileOf splits.
    Object.assign(teacher, {
      photo: profile.photo,
      name: profile.realName,
      position: profile.position,
      mobile: profile.telphone,
      wechat: profile.wechatNumber,
      labelList: [profile.labelList ?? []]
        .flat()
        .map((one) => (typeof one === 'string' ? one : one.label))
        .join(','),
      intro: profile.intro,
      voice: profile.resources,
      voiceLength: profile.resourcesDate,
    })
    // Replaces the extra likes instead of adding to them. A missing count, or one that isn't a
    // number, becomes 0.
    addedLikes(teacher).count = Number(profile.virtualLikeCount) || 0
    return profileOf(call.org, teacher)
  },

  addlikeDetails: (call) => {
    like(likesAsked(call, call.body.id), call.user)
    return null
  },
  // Unlike addlikeDetails, this request names the card or post in joinId. Its paging is in the
  // body, too.
  getCountLikes: (call) =>
    paged(
      likesAsked(call, call.body.joinId).map(({ stuName, stuPhoto, createTime }) => ({
        stuName,
        stuPhoto,
        createTime,
      })),
      call.body,
    ),
})
