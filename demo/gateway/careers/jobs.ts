import { kept } from '../../lib/state'
import { provinceOf } from '../../school/cities'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { type Teacher, teachersOf } from '../../school/teachers'
import { companies } from './companies'
import { officeOpenings } from './officeOpenings'
import { filledOpenings, type Opening, openings } from './openings'

export interface Job extends Omit<Opening, 'name' | 'company'> {
  stationId: string
  jobName: string
  companyName: string
  /** "b" if the school recommends the job. */
  originType: string
  province: string
  /** The teacher who is responsible for it. */
  teacher: Teacher
}

const makeJob =
  (org: Org, kind: string) =>
  ({ name, company, isRecommended, ...opening }: Opening, at: number): Job => ({
    ...opening,
    stationId: id(`${kind}${org.ocode}`, at + 1),
    jobName: name,
    companyName: company,
    originType: isRecommended ? 'b' : 'a',
    province: provinceOf(opening.city),
    teacher: teachersOf(org)[at % teachersOf(org).length],
  })

const isForOffices = ({ ocode }: Org) => ocode === 'chenghu'

export const jobsOf = kept((org: Org) =>
  (isForOffices(org) ? officeOpenings : openings).map(makeJob(org, 'job')),
)
export const pastJobsOf = kept((org: Org) =>
  isForOffices(org) ? [] : filledOpenings.map(makeJob(org, 'pastJob')),
)

export const jobOf = (org: Org, stationId: string | undefined): Job | undefined =>
  [...jobsOf(org), ...pastJobsOf(org)].find((job) => job.stationId === stationId)

/** Templates for posting a job. */
export const jobModels = ['护士', '护理员', '药师', '营养师', '教师', '幼儿园老师', '保育员', '讲师'].map(
  (modelName, at) => ({ id: id('jobModel', at + 1), modelName }),
)

/** Adds a job that staff have posted, at the top of the list. */
export function postJob(org: Org, teacher: Teacher, opening: Opening): void {
  const jobs = jobsOf(org)
  jobs.unshift({ ...makeJob(org, 'postedJob')(opening, jobs.length), teacher })
}

/** Other jobs in the same field. */
export const relativesOf = (org: Org, job: Job) =>
  jobsOf(org).filter((other) => other !== job && other.field === job.field)

const list = (lines: string[] = []) =>
  lines.length ? `<ol>${lines.map((line) => `<li>${line}</li>`).join('')}</ol>` : ''

/** Texts come from an editor. One contains a script, which the app must not run. */
const pasted = (job: Job) =>
  job.field === 'counselling' ? `<script>document.title = '${job.jobName}'</script>` : ''

export function textsOf(job: Job) {
  const company = companies[job.companyName]
  return {
    stationRespon: list(job.duties) + pasted(job),
    jobDetail: job.description ?? list(job.demands),
    benefits: job.duties ? list(company?.benefits) : '',
    introduction: company && job.duties ? company.intro.map((text) => `<p>${text}</p>`).join('') : '',
  }
}
