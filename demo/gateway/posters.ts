/** Backgrounds and data for the posters that the app draws. */
import type { JobPoster, RandomPoster } from '../../src/kernel_module/api/paths'
import { gateway } from '../lib/gateway'
import { kept } from '../lib/state'
import { hash } from '../lib/hash'
import { productOf } from '../school/products'
import type { School } from '../school/school'
import { teachersOf } from '../school/teachers'
import { today } from '../school/time'
import { picture } from '../static/pictures'
import { jobOf } from './careers/jobs'

/**
 * Holds one counter per key for a school. Product ids, type and id pairs and job ids all go into
 * the same map.
 */
const turns = kept((_school: School) => new Map<string, number>())

/** Counts up with each request about the same thing. */
function turn(school: School, about: string, count: number): number {
  // Returns the count from before this request, so with a `count` of 3 the results run 0, 1, 2, 0.
  const at = turns(school).get(about) ?? 0
  turns(school).set(about, at + 1)
  return at % count
}

/** Most things have three posters, some only one. */
function posterOf(school: School, title: string, about = ''): RandomPoster {
  // A hash of zero means one poster, anything else three. The same size limits the turn, so the
  // poster number stays between 1 and `size`.
  const size = hash(about, 4) ? 3 : 1
  return { size, posterUrl: picture('flyer', title, String(turn(school, about, size) + 1)) }
}

const TITLES: Record<string, string> = {
  7000: '积分好物等你来换',
  3065: '值得收藏的资料',
  1001: '值得一读的文章',
}

/** Two special cases: a job without a place, and one that no teacher recommends. */
const ANYWHERE = '心理热线接线员'
/**
 * Both names are compared with `jobName` in getPoster, so they have to match the job data exactly.
 */
const NOBODYS = '课后托管老师'

export default gateway({
  getRanPoster: ({ query, org, school }) =>
    posterOf(school, productOf(org, query.productId)?.name ?? '好课一起学', query.productId),
  getAllTypeRanPoster: ({ query, school }) =>
    posterOf(school, TITLES[query.type] ?? '和我一起学', `${query.type}${query.id}`),

  getOrgSysUserInfoById: ({ query, org, school, fail }) => {
    // Searches all orgs of the school, so that the card shows the org the teacher belongs to. If
    // none has this id, the caller's org is used, and the next lookup fails there with a message.
    const own = school.orgs.find((one) => teachersOf(one).some(({ id }) => id === query.id)) ?? org
    const found = teachersOf(own).find(({ id }) => id === query.id) ?? fail(0, '没有这位老师的名片')
    return {
      orgLogo: own.logo,
      orgName: own.oname,
      orgSchoolName: own.shortName,
      teacherName: found.name,
      teacherPhoto: found.photo,
      position: found.position,
      telphone: found.mobile,
      address: own.address,
    }
  },

  getPoster: ({ query, org, school, fail }): JobPoster => {
    const job = jobOf(org, query.stationId) ?? fail(0, '职位已下架')
    const { name, photo, position } = job.teacher
    // The job's id alone is the key, so changing `query.type` carries on the same count through
    // backdrops 1 to 3.
    return {
      posterUrl: picture('backdrop', query.type, String(turn(school, job.stationId, 3) + 1)),
      jobName: job.jobName,
      salary: job.salary,
      education: job.education,
      experYear: job.experience,
      city: job.jobName === ANYWHERE ? undefined : job.city,
      confContent: job.condition,
      curDate: today(),
      posterContent: '好职位|在等你|一起来看看',
      orgTeacherVo: job.jobName === NOBODYS ? undefined : { name, photo, position },
    }
  },
})
