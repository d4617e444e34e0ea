/*
 * Opens a piece of material in the way that suits its kind. `goResDetail` looks up an opener by
 * `resType` and hands it the record and the host, which supplies the schedule and may replace the
 * way pages are pushed. Some openers push a route, others pass the record on, show a toast or send
 * an event on the bus.
 */
import type { ResourceRecord } from '@/kernel_module/api/paths'
import { gotoActivity, openPdf } from '@/kernel_module/api/public'
import { config } from '@/kernel_module/common/config'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { openLessonAttachment, openLessonDocument } from '@/kernel_module/utils/lessonFiles'
import { isYes, pack } from '@/kernel_module/utils/util'
import { bus } from '@/phone/bus'
import { showToast } from '@/phone/screen'

/** The page or player that shows the material. */
export interface ResourceHost {
  scheduleId: string
  /** no toast if an attachment has no file */
  isQuiet?: boolean
  /** How pages open; default: `$mRouter.push`. */
  push?: typeof $mRouter.push
}

type Open = (resource: ResourceRecord, host: ResourceHost) => unknown

const isNotReady = () => showToast({ title: '建设中,敬请期待' })

/**
 * Leading slashes are cut because one is added: "/h5/words" and "h5/words" lead to the same
 * address. `pack` encodes it, so that its own "?" and "&" don't mix with the query of the route.
 */
const openWebPage: Open = ({ title, url = '' }, { push = $mRouter.push }) =>
  push({
    route: $mRoutesConfig.WEB_VIEW,
    query: { title, url: pack(`${config.base_url}/${url.replace(/^\/+/, '')}`) },
  })

function openLesson({ activityId: id, planclassesId, classesId, isOnLine, pushType }: ResourceRecord) {
  // A video can only open through its activity.
  if (!id) return isNotReady()
  return gotoActivity({ id, planclassesId, classesId, isOnLine, pushType })
}

const openers: Record<string, Open | undefined> = {
  doc: openLessonDocument,
  attach: openLessonAttachment,
  ebook: ({ url = '' }) => openPdf(url),
  video: openLesson,
  audio: ({ id, classesId }, { push = $mRouter.push }) =>
    push({ route: $mRoutesConfig.AUDIO, query: { id, classesId } }),
  exam: ({ id, planclassesId, classesId }, { scheduleId, push = $mRouter.push }) =>
    push({ route: $mRoutesConfig.EXAM, query: { id, planclassesId, classesId, scheduleId } }),
  // Opens no page: a listening player moves to `timeTo`.
  knowRemark: ({ timeTo }) => bus.emit('timeUpdate', { currentTime: timeTo }),
  topic: isNotReady,
  interview: isNotReady,
  sand: openWebPage,
  web: openWebPage,
}

/** Opens a piece of material on the page for its kind. */
export function goResDetail(resource: ResourceRecord, host: ResourceHost): void {
  // Comes first, so that a blocked tap sends no `resList` event either.
  if (isYes(resource.isNotBuyClass)) return showToast({ title: '本课程为体验课程，不能查看资源！' })
  bus.emit('resList', { msg: false })
  // A kind without an opener does nothing.
  openers[resource.resType]?.(resource, host)
}

export const nameOf = ({ title, name }: ResourceRecord): string => title || name || ''

/**
 * "45" gives "45分钟"; zero, an empty or a missing time counts as no limit.
 */
export const timeLimitOf = ({ testTime }: ResourceRecord): string =>
  Number(testTime) > 0 ? `${testTime}分钟` : '不限时'
