/** Score estimation: after an exam, learners check their answers against the published ones. */
import type {
  Estimation,
  EstimationPaper,
  SubjectResult,
  SubjectVerdicts,
} from '../../src/kernel_module/api/paths'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { gateway, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import { studyOf } from '../school/classes'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import { productsOf } from '../school/products'
import { day, fromNow, instant, now } from '../school/time'
import { picture } from '../static/pictures'
import { practicePaper, skillsPaper } from './estimation/papers'
import { bannerFor, mallOf } from './mall/shelves'

/**
 * `paper` is a function, so a long paper is built when asked for and not when the server starts.
 */
interface Subject {
  id: string
  title: string
  /** missing while the answers are being checked */
  paper?: () => EstimationPaper
}

const year = day(0).slice(0, 4)
/**
 * `at` must differ across all campaigns, not just within one, because papers and results are
 * looked up by the subject's id alone.
 */
const subject = (title: string, at: number, paper?: Subject['paper']): Subject => ({
  id: id('estimationSubject', at),
  title,
  paper,
})

/**
 * The same campaigns serve all orgs and are never changed; opening times and submissions are kept
 * per org. Their ids follow their position, so a new one belongs at the end.
 */
const campaigns = [
  {
    name: `${year} 年护士执业资格考试`,
    done: 3268,
    /** minutes from the first request */
    opensIn: 0,
    hasLive: true,
    subjects: [
      subject('专业实务', 1, practicePaper),
      subject('实践能力', 2, skillsPaper),
      subject('加试科目', 3),
    ],
  },
  {
    name: `${year} 年初级护师考试`,
    done: 0,
    opensIn: 12,
    hasLive: true,
    subjects: [subject('专业实践能力', 4, skillsPaper)],
  },
  {
    name: `${year} 年护理三基统考`,
    done: 417,
    opensIn: 0,
    hasLive: false,
    subjects: [subject('基础护理', 5, skillsPaper)],
  },
].map((campaign, at) => ({ ...campaign, id: id('estimation', at + 1) }))

/**
 * Kept, so that the countdown runs towards a fixed moment. Worked out on each request, a campaign
 * with `opensIn` 12 would stay 12 minutes away for ever. The times are in the order of
 * `campaigns`.
 */
const openingsIn = kept((_org: Org) => campaigns.map(({ opensIn }) => fromNow(opensIn)))

/**
 * `fail` is passed in because it belongs to the request. It never returns, so callers get a
 * campaign without checking.
 */
const campaignAsked = (wanted: string | undefined, fail: (code: number, msg: string) => never) =>
  campaigns.find((campaign) => campaign.id === wanted) ?? fail(0, '估分活动不存在')

function recordFor(org: Org, { id, name, hasLive }: (typeof campaigns)[number]): Estimation {
  // The org's first public course stands in as the live lecture, which is used only if the
  // campaign has one.
  const [lecture] = studyOf(org).publicCourses
  return {
    id,
    name,
    bannerImgUrl: picture('banner', name, '对照答案估分'),
    coverImgUrl: picture('banner', name, '今晚就知道考得怎样'),
    contentImgUrl: picture('backdrop', name),
    contentFontImgUrl: picture('lettering', name, '答案马上公布'),
    shareImgUrl: picture('flyer', name),
    ...(hasLive && {
      liveImgUrl: lecture.cover,
      liveTitle: `${lecture.teacher.name}老师逐题讲解`,
      liveRelationUrl: $mRoutesConfig.OPENCLASS,
      activityId: lecture.lessons[0]?.activityId,
      classesId: lecture.id,
    }),
  }
}

/** Submitted estimates, by their version. */
const estimatesIn = kept((_org: Org) => new Map<string, SubjectVerdicts[]>())

/**
 * The `quesState` that counts as right. Any other value adds nothing.
 */
const RIGHT = 1

/** If a question was marked several times, the last mark counts. */
function resultOf({ id: subjectId, name, estimateSubjectQuesionVos = [] }: SubjectVerdicts): SubjectResult {
  // The paper is built afresh here, which works because its group ids depend only on subject and
  // type. An unknown subject, or one without a paper, gives no groups.
  const groups =
    campaigns
      .flatMap(({ subjects }) => subjects)
      .find((one) => one.id === subjectId)
      ?.paper?.().quesTypeList ?? []
  // The map keeps the last verdict for each id, and only then are the right ones picked. A
  // question marked right and then wrong counts 0; filtering first would still count it.
  const right = [
    ...new Map(estimateSubjectQuesionVos.map((verdict) => [verdict.id, verdict])).values(),
  ].filter(({ quesState }) => quesState === RIGHT)
  // The total comes from all right verdicts, not from the sum of the groups, so a verdict with an
  // unknown group id shows up only in the total.
  return {
    estimateSubjectName: name,
    estimateSubjectTypeRecordVOs: groups.map(({ typeName, estimateSubjectTypeId }) => ({
      questionTypeName: typeName,
      rightNum: right.filter((verdict) => verdict.estimateSubjectTypeId === estimateSubjectTypeId).length,
    })),
    rightNum: right.length,
  }
}

export default gateway({
  getEstimateList: ({ org }) => campaigns.map((campaign) => recordFor(org, campaign)),
  getEstimate: ({ org, query, fail }) => recordFor(org, campaignAsked(query.estimateId, fail)),
  getEstimateStuNum: ({ org, query, fail }) => {
    const campaign = campaignAsked(query.estimateId, fail)
    // `indexOf` finds the place because `campaignAsked` returns the very object from the list.
    const opening = openingsIn(org)[campaigns.indexOf(campaign)]
    // The first entry tells which campaign a submission belongs to. An empty submission has none
    // and isn't counted. Two submissions for the first campaign make 3268 + 2 = 3270.
    const handedIn = [...estimatesIn(org).values()].filter(([first]) => first?.estimateId === campaign.id)
    return {
      stuNum: campaign.done + handedIn.length,
      isStart: flag(opening <= now()),
      startTime: instant(opening),
    }
  },
  getEstimateSubjects: ({ query, fail }) =>
    campaignAsked(query.estimateId, fail).subjects.map(({ id, title }) => ({
      id,
      title,
      questionsUrl: `/cdn/data/estimation/${id}`,
    })),
  '/cdn/data/estimation/:id': ({ params, fail }) => {
    // A subject that is still being checked and an unknown id end in the same message.
    const found = campaigns.flatMap(({ subjects }) => subjects).find((one) => one.id === params.id)
    return found?.paper ? raw(found.paper()) : fail(0, '试题还没有公布')
  },
  addEstimateSubjectRecord: ({ org, json }) => {
    // Submissions are never removed, so the size plus one is always a new version: 1, 2, 3 within
    // each org.
    const version = String(estimatesIn(org).size + 1)
    estimatesIn(org).set(version, json<SubjectVerdicts[]>())
    return { version }
  },
  // An unknown version gives an empty list. Otherwise there is one result for each subject handed
  // in.
  getEstimateSubjectRecord: ({ org, body }) => (estimatesIn(org).get(body.version) ?? []).map(resultOf),

  getEstimateBanners: ({ org }) =>
    mallOf(org)
      .templates.slice(0, 2)
      .map(({ categories }) => categories[0].products[0])
      .map((product) => ({
        ...bannerFor(product, '考后估分-今晚八点出答案'),
        relationUrl: $mRoutesConfig.ShopDetails,
        relationId: JSON.stringify({ id: product.id }),
      })),
  // Cheapest first, so free products lead and have `delivery` off. `filter` makes a new array, so
  // sorting it leaves the org's own list in order.
  getEstimateProducts: ({ org }) =>
    productsOf(org)
      .filter(({ soldAs }) => soldAs === 'single')
      .sort((one, other) => one.price - other.price)
      .slice(0, 4)
      .map(({ id, name, cover, price }) => ({
        id,
        name,
        coverImgUrl: cover,
        delivery: flag(price > 0),
      })),
})
