/** Opens lessons, attachments and e-books, and sends a few small requests. */
import {
  absolutePath,
  listSavedFiles,
  openDocument,
  previewImage,
  saveFile,
  type SavedFile,
} from '@/phone/files'
import { downloadFile } from '@/phone/http'
import { showToast } from '@/phone/screen'
import { config } from '../common/config'
import { $mRouter } from '../common/router'
import { $mRoutesConfig } from '../common/routes'
import { $ajax } from '../tools/calls/ajax'
import { Failure, kindOf } from '../tools/failure'
import { send } from '../tools/calls/gatewayCall'
import { log } from '../tools/log'
import { currentUser } from '../tools/calls/session'
import { shownTransfer } from '../tools/calls/shownTransfer'
import { lookUp } from '../tools/pages/lookUp'
import { encodeBase64, type Flag, isNo, isYes, pack } from '../utils/util'
import { getAction, postAction } from './api'
import { globel } from './globel'
import { withId } from './path'
import type { LessonCheck, LiveLesson } from './paths'

export const getCollectQues = (data: { collectId: string }) => postAction(globel.getCollectQues, data)

export const getWechatMiniShareInfo = (data: { shareId: string }) =>
  postAction(globel.getWechatMiniShareInfo, data, { withoutToken: true })

export const getLiveAuth = (data?: object) => postAction(globel.getLiveAuth, data)

/** The gateway has no endpoint for these messages yet. Without a path, the request is refused and nothing is sent. */
const CHAT_MESSAGE_PATH = ''

export const addChatMessage = (data: object) => $ajax.post({ url: CHAT_MESSAGE_PATH, data })

export interface LessonReference {
  /** the id of the lesson's activity */
  id?: string
  scheduleId?: string
  classesId?: string
  planclassesId?: string
  /** no: in a classroom */
  isOnLine?: Flag
  /** 2: played by the video vendor's own player */
  pushType?: number | string
  isBought?: Flag
}

/** Adds what the gateway knows about a lesson. Resolves to undefined if that fails or the learner has moved on. */
async function checked(lesson: LessonReference): Promise<(LessonReference & LessonCheck) | undefined> {
  const { scheduleId = '', id: activityId = '', classesId, planclassesId = '' } = lesson
  const request = { scheduleId, activityId, classesId, planclassesId }
  const check = await lookUp(postAction(globel.checkActivity, request))
  // `null` is a valid response.
  return check === undefined ? undefined : { ...lesson, id: activityId, scheduleId, ...check }
}

async function openClassroomLesson(lesson: LessonReference): Promise<void> {
  const activityInfo = await checked(lesson)
  if (!activityInfo) return
  const isSignInOpen = Number(activityInfo.activityStatus) === 1 && !isYes(activityInfo.isSignUp)
  $mRouter.push({
    route: isSignInOpen ? $mRoutesConfig.SIGNIN : $mRoutesConfig.ACTIVITY_OFFLINE,
    query: { activityInfo: pack(activityInfo) },
  })
}

/** Opens a lesson: the page for its classroom, or one of the players. */
export async function gotoActivity(lesson: LessonReference): Promise<void> {
  const {
    id: activityId = '',
    scheduleId = '',
    planclassesId = '',
    classesId,
    isOnLine,
    pushType,
    isBought,
  } = lesson
  if (isNo(isOnLine)) return openClassroomLesson(lesson)
  const query = { scheduleId, activityId, planclassesId, classesId }
  if (Number(pushType) === 2) return $mRouter.push({ route: $mRoutesConfig.ACTIVITY_PLV_APP, query })
  // Lesson material only names another lesson's activity, but the player needs the lesson's id.
  const found = scheduleId || !activityId ? lesson : await checked(lesson)
  if (!found) return
  $mRouter.push({
    route: $mRoutesConfig.ACTIVITY_ALI,
    query: { ...query, scheduleId: found.scheduleId ?? '', isBought: isNo(isBought) ? 0 : 1 },
  })
}

/** Opens a lesson from a list that doesn't say whether it takes place in a classroom. */
export async function openUnknownLesson(lesson: LessonReference): Promise<void> {
  const record = await lookUp(getAction(withId(globel.getSchedule, lesson.scheduleId)))
  if (record === undefined) return
  const { isOnline: isOnLine, pushType = lesson.pushType } = record ?? {}
  await gotoActivity({ ...lesson, isOnLine, pushType })
}

/** Opens one of today's lessons. */
export const openLiveLesson = ({
  id: scheduleId,
  activityId: id,
  planclassesId,
  classesId,
  isOnLine,
  pushType,
}: LiveLesson): Promise<void> =>
  gotoActivity({ id, scheduleId, planclassesId, classesId, isOnLine, pushType })

const NOT_VIEWABLE = '只支持查看pdf，jpg，png，doc，docx等常见类型文件，其他类型请到pc端下载'

const GONE = [404, 410]

const bringFile = (url: string): Promise<string> =>
  shownTransfer(
    {},
    async (way) => {
      const { statusCode, tempFilePath } = await send(
        `DOWNLOAD ${url}`,
        () => downloadFile({ url, ...way }),
        { ...way, toast: '下载失败，请检查网络' },
      )
      if (statusCode === 200) return tempFilePath
      const title = GONE.includes(statusCode) ? '文件已不存在' : '下载失败，请重试'
      showToast({ title })
      throw new Failure('refused', title, statusCode)
    },
    'switch_down_loading',
  )

/** Saves a document on the phone and opens it. */
export async function openFile(address: string, opened?: (files: SavedFile[]) => void): Promise<void> {
  let kept: string
  try {
    // Drop the signature from the name. It changes every time, so the phone would fill up with copies.
    kept = await saveFile(await bringFile(address), address.split('?')[0])
  } catch (error) {
    if (kindOf(error) !== 'fault') return
    log.warn('document not kept', error)
    return showToast({ title: NOT_VIEWABLE })
  }
  try {
    await openDocument(kept)
    opened?.(await listSavedFiles())
  } catch (error) {
    log.warn('document not shown', error)
    showToast({ title: `文件已保存到本地路径：${await absolutePath(kept)}`, duration: 5000 })
  }
}

/** Opens an attachment: pictures in the viewer, other files as documents. */
export async function openAttch(address: string, opened?: (result?: SavedFile[]) => void): Promise<void> {
  if (!['jpg', 'png'].includes(address.split('.').at(-1) ?? '')) return openFile(address, opened)
  try {
    await previewImage([await bringFile(address)])
    opened?.()
  } catch (error) {
    if (kindOf(error) !== 'fault') return
    log.warn('picture not shown', error)
    showToast({ title: '打开图片失败' })
  }
}

/** Opens an e-book in the organisation's web reader. */
export function openPdf(address: string): void {
  const reader = `${config.wxUrl}/teacher.html?${currentUser().ocode ?? ''}#/pdf/1/${encodeBase64(address)}`
  $mRouter.push({
    route: $mRoutesConfig.WEB_VIEW,
    query: { isNoLogin: true, title: '电子书', url: pack(reader) },
  })
}
