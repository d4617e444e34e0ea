/** Exam score lookup: learners book it in advance, and read their score once it is published. */
import type { ScoreLookup } from '../../src/kernel_module/api/paths'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { gateway } from '../lib/gateway'
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import type { User } from '../school/people'
import { productsOf } from '../school/products'
import { day, moment } from '../school/time'
import { picture } from '../static/pictures'

interface Campaign {
  id: string
  /** the school whose learners take the exam */
  school: string
  name: string
  /**
   * Starting figure. recordFor adds the bookings made through bookScoreLookup to it, so it is not
   * changed itself.
   */
  booked: number
  /** whether scores are published */
  isStart: boolean
  papers: string[]
  /** booked by existing users */
  isBookedByLearners: boolean
}

/**
 * Taken once when the module loads, so the campaign names keep that year for as long as the
 * process runs.
 */
const year = day(0).slice(0, 4)
const seeds: Omit<Campaign, 'id'>[] = [
  {
    school: 'zhixing',
    name: `${year} 年护士执业资格考试`,
    booked: 12860,
    isStart: false,
    papers: ['专业实务', '实践能力'],
    isBookedByLearners: false,
  },
  {
    school: 'zhixing',
    name: `${year} 年初级护师考试`,
    booked: 5312,
    isStart: false,
    papers: ['基础知识', '相关专业知识', '专业知识', '专业实践能力'],
    isBookedByLearners: true,
  },
  {
    school: 'zhixing',
    name: `${year} 年健康管理师三级考试`,
    booked: 2074,
    isStart: true,
    papers: [],
    isBookedByLearners: true,
  },
  {
    school: 'zhixing',
    name: `${Number(year) - 1} 年护士执业资格考试`,
    booked: 18407,
    isStart: true,
    papers: ['专业实务', '实践能力'],
    isBookedByLearners: true,
  },
  {
    school: 'chenghu',
    name: `${year} 年省公务员考试笔试`,
    booked: 9240,
    isStart: false,
    papers: ['行政职业能力测验', '申论'],
    isBookedByLearners: false,
  },
  {
    school: 'chenghu',
    name: `${year} 年事业单位联考`,
    booked: 6815,
    isStart: true,
    papers: ['职业能力倾向测验', '综合应用能力'],
    isBookedByLearners: true,
  },
]
/**
 * The id depends on the position in seeds, counted from 1. Put new seeds at the end, because
 * inserting one earlier shifts the ids that bookings and counts are keyed by.
 */
const campaigns: Campaign[] = seeds.map((seed, at) => ({ ...seed, id: id('scoreLookup', at + 1) }))

interface Booking {
  stuRealName: string
  stuIdNumber: string
}

/** Bookings by campaign id. Existing users have booked past ones. */
const bookingsOf = kept((user: User): Map<string, Booking> => {
  const past = user.stuName ? campaigns.filter((one) => one.isBookedByLearners) : []
  // One object serves as the value for all past campaigns. bookScoreLookup puts a new object in
  // the map instead of editing this one, which would change the other entries too.
  const booking = { stuRealName: user.stuName, stuIdNumber: '330106199908160025' }
  return new Map(past.map((campaign) => [campaign.id, booking]))
})

/**
 * Counts new bookings by campaign id, apart from the seeded figure. bookScoreLookup writes to the
 * map and recordFor reads it later, so kept must hand back the same map for the same school.
 */
const bookedHere = kept((_org: Org) => new Map<string, number>())

/**
 * Combines the fixed campaign with what this user and school have booked. With booked at 12860 and
 * two bookings made here, virtualNum is 12862. isScore needs published scores and at least one
 * paper, so a started campaign with an empty papers list has isStart true and isScore false.
 */
const recordFor = (org: Org, user: User, { id, name, booked, isStart, papers }: Campaign): ScoreLookup => ({
  id,
  name,
  coverImgUrl: picture('banner', name, isStart ? '成绩已经公布' : '出分提醒预约'),
  poster: picture('flyer', name),
  isAppointed: flag(bookingsOf(user).has(id)),
  virtualNum: booked + (bookedHere(org).get(id) ?? 0),
  isStart: flag(isStart),
  isScore: flag(isStart && papers.length > 0),
})

const campaignsOf = ({ ocode }: Org) => campaigns.filter(({ school }) => school === ocode)

const campaignOf = (wanted: string) => campaigns.find((campaign) => campaign.id === wanted)

export default gateway({
  getScoreLookups: ({ org, user }) => campaignsOf(org).map((campaign) => recordFor(org, user, campaign)),
  'getScoreLookup/:id': ({ org, user, params, fail }) => {
    const campaign = campaignOf(params.id)
    return campaign ? recordFor(org, user, campaign) : fail(0, '查询活动不存在')
  },
  bookScoreLookup: ({ org, user, body, fail }) => {
    const { subjectId, provinceId, stuRealName, stuIdNumber } = body
    // The checks run before the two writes below, so a refused request changes neither the booking
    // nor the count.
    if (!campaignOf(subjectId)) return fail(0, '查询活动不存在')
    if (!provinceId || !stuRealName || !stuIdNumber) return fail(0, '请填写完整的预约信息')
    if (bookingsOf(user).has(subjectId)) return fail(0, '您已经预约过了')
    bookingsOf(user).set(subjectId, { stuRealName, stuIdNumber })
    bookedHere(org).set(subjectId, (bookedHere(org).get(subjectId) ?? 0) + 1)
    return null
  },
  getScoreSheet: ({ user, query, fail }) => {
    const campaign = campaignOf(query.subjectId)
    const booking = bookingsOf(user).get(query.subjectId)
    // Covers three cases with one message: an unknown id, scores not yet published, and no booking
    // by this user.
    if (!campaign?.isStart || !booking) return fail(0, '未查询到成绩')
    // The campaign is not part of the hash input, so a paper name that occurs in two campaigns,
    // such as 专业实务, gives the same input for the same user.
    const subSubjects = campaign.papers.map((name) => ({ name, score: 300 + hash(user.id + name, 80) }))
    return { ...booking, subSubjects }
  },
  getLookupGifts: ({ org }) =>
    productsOf(org)
      .filter(({ soldAs, price }) => soldAs === 'single' && !price)
      .map(({ id, name, cover }) => ({
        id,
        name,
        coverImgUrl: cover,
        startTime: moment(-2),
        endTime: moment(28),
      })),
})
