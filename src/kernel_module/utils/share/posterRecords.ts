/** Loads the data for the share sheet's poster templates. Part of the first poster's chunk. */
import { loadImage } from '@/phone/canvas'
import { getSystemInfoSync } from '@/phone/device'
import { getAction } from '../../api/api'
import { globel } from '../../api/globel'
import type { Path } from '../../api/path'
import type { JobPoster, Labels, TimetableLesson } from '../../api/paths'
import { log } from '../../tools/log'
import { keptDictionary } from '../labels'
import type { PosterRecord, PosterRequest, TemplateType } from './posterTypes'

/** the poster's share of the window's width */
const PART = 0.7
const CLOSE_BUTTON = 30

/** Calculates the poster's size and position from its background picture. Rejects if that can't be loaded. */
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

/**
 * The gateway chooses the background. Fields from the pop-up override its response; with a background of its own, there
 * are no others to choose from (`size: 1`).
 */
const getTemplate: Loader = async (params) => {
  const { url, data, posterUrl } = params
  const chosen = url && (await getAction(url as Path<PosterRecord>, data))
  return { ...chosen, ...params, ...(posterUrl && { size: 1 }) }
}

/** The request only counts the poster. The background comes from the pop-up. */
const getEstimate: Loader = async (params) => {
  const { url, data } = params
  if (url) getAction(url, data, { isSilent: true }).catch((error) => log.info('poster not counted', error))
  return { ...params }
}

const labelOf = (labels: Labels | null | undefined, code: unknown) => labels?.[String(code)] ?? ''

/** "杭州 / 本科 / 三年以上护理经验" */
const withBothSlashes = (...parts: string[]) => parts.join(' / ')

/** Without the slashes after empty parts. */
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
