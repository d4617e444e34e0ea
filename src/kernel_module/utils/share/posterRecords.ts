/** Where the templates of the share sheet have their records from. Loaded with the first poster. */
import { loadImage } from '@/phone/canvas'
import { getSystemInfoSync } from '@/phone/device'
import { getAction } from '../../api/api'
import { globel } from '../../api/globel'
import type { Path } from '../../api/path'
import type { JobPoster, Labels, TimetableLesson } from '../../api/paths'
import { log } from '../../tools/log'
import { keptDictionary } from '../labels'
import type { PosterRecord, PosterRequest, TemplateType } from './posterTypes'

/** Part of the window's width that a poster takes. */
const PART = 0.7
const CLOSE_BUTTON = 30

/** How the ground lies on the screen, which gives the poster its size. Rejects when it can't be read. */
export async function fetchCanvasInfo(address = '') {
  const { width, height, src } = await loadImage(address)
  const { windowWidth: screenWidth, windowHeight: screenHeight } = getSystemInfoSync()
  const canvasWidth = Math.trunc(PART * screenWidth)
  const left = (screenWidth - canvasWidth) / 2
  return {
    canvasWidth,
    canvasHeight: Math.trunc(canvasWidth / (width / height)),
    screenWidth,
    screenHeight,
    left,
    btnLeft: left + canvasWidth - CLOSE_BUTTON,
    posterUrl: src,
    oldPosterUrl: address,
  }
}

type Loader = (params: PosterRequest) => Promise<PosterRecord>

/** The gateway chooses the ground; what the pop-up gives holds over its answer. For one of its own there is no other. */
const getTemplate: Loader = async (params) => {
  const { url, data, posterUrl } = params
  const chosen = url && (await getAction(url as Path<PosterRecord>, data))
  return { ...chosen, ...params, ...(posterUrl && { size: 1 }) }
}

/** The gateway counts these posters; their ground is the pop-up's. */
const getEstimate: Loader = async (params) => {
  const { url, data } = params
  if (url) getAction(url, data, { isSilent: true }).catch((error) => log.info('poster not counted', error))
  return { ...params }
}

const labelOf = (labels: Labels | null | undefined, code: unknown) => labels?.[String(code)] ?? ''

/** "杭州 / 本科 / 三年以上护理经验" */
const withBothSlashes = (...parts: string[]) => parts.join(' / ')

/** An empty part takes its slash along. */
const withSlashes = (city: string, education: string, conditions: string) =>
  [city, city && '/', education, education && '/', conditions].join(' ')

const getJob =
  (type: 'position' | 'copyWriting', summaryOf: typeof withSlashes): Loader =>
  async ({ jobId, qrcodeUrl, scene }) => {
    const [job, salaries, educations, experiences] = await Promise.all([
      getAction(globel.getPoster, { type, stationId: jobId }),
      getAction(globel.getSalaryDict, {}, { isSilent: true }).catch(() => undefined),
      keptDictionary('storage_education'),
      keptDictionary('storage_experYear'),
    ])
    const { city = '', confContent = '', ...rest }: Partial<JobPoster> = job ?? {}
    const education = labelOf(educations, rest.education)
    return {
      ...rest,
      city,
      confContent,
      scene,
      qrcodeUrl,
      salary: labelOf(salaries, rest.salary),
      education,
      experYear: labelOf(experiences, rest.experYear),
      jobAboutInfo: summaryOf(city, education, confContent),
    }
  }

const getTemplateTable: Loader = async (params) => {
  const { qrcodeUrl, dataList, planclassesId, beginDate, endDate } = params
  const week = { planclassesId, beginDate, endDate }
  const lessons = dataList ?? (await getAction(globel.planclassesScheduleList, week)) ?? []
  return { posterUrl: qrcodeUrl, qrcodeUrl, data: lessons as TimetableLesson[], params }
}

export const loaders: Record<TemplateType, Loader> = {
  templateOne: getTemplate,
  templateTwo: getTemplate,
  templateThree: getTemplate,
  estimateOne: getEstimate,
  estimateTwo: getEstimate,
  estimateThree: getEstimate,
  doubleTweleve: async (params) => params,
  position: getJob('position', withBothSlashes),
  copyWriting: getJob('copyWriting', withSlashes),
  templateTable: getTemplateTable,
}
