/** A lesson's files: documents, which the app shows page by page, and attachments of any type. */
import type { LessonFile } from '@/kernel_module/api/paths'
import { showToast } from '@/phone/screen'
import { getAction, getOss } from '../api/api'
import { withId } from '../api/path'
import { globel } from '../api/globel'
import { openAttch } from '../api/public'
import { config } from '../common/config'
import type { DocumentPage } from '../common/pageOptions'
import { $mRouter } from '../common/router'
import { $mRoutesConfig } from '../common/routes'
import { lookUp } from '../tools/pages/lookUp'
import { pack } from './util'

export const pageAddress = (page: DocumentPage): string =>
  typeof page === 'string' ? page : config.ossRESSrc + page.url

interface Opening {
  scheduleId: string
  /** the document's plan class, if its list of pages doesn't name it */
  planclassesId?: string
  /** default: `$mRouter.push` */
  push?: typeof $mRouter.push
}

async function filesOf(scheduleId: string, { id }: LessonFile): Promise<string[]> {
  const answer = await getAction(withId(globel.getScheduleResource, scheduleId, id))
  return answer?.urls ?? []
}

async function describe(document: LessonFile, { scheduleId, planclassesId }: Opening) {
  const { id, title = '', name = '', link } = document
  if (!link) return { customName: title, swiperList: pack(await filesOf(scheduleId, document)) }
  const pages = await getOss<{ list?: DocumentPage[]; planclassesId?: string }>(link)
  return {
    customName: name || title,
    swiperList: pack(pages.list ?? []),
    docItem: pack({
      desc: title,
      mailUrl: link,
      resId: id,
      type: 0,
      planclassesId: planclassesId ?? pages.planclassesId,
    }),
  }
}

/** Opens a document in the reader. */
export async function openLessonDocument(document: LessonFile, opening: Opening): Promise<void> {
  const query = await lookUp(describe(document, opening))
  if (!query) return
  const { push = $mRouter.push } = opening
  push({
    route: $mRoutesConfig.SYSTEM_GUIDElINES,
    query: { ...query, hasCustom: 1, hasBrowse: 1, hasShare: 1, isLive: 1 },
  })
}

/** Opens an attachment. With `isQuiet`, no toast tells if the file is missing. */
export async function openLessonAttachment(
  attachment: LessonFile,
  { scheduleId, isQuiet }: { scheduleId: string; isQuiet?: boolean },
): Promise<void> {
  const files = await lookUp(filesOf(scheduleId, attachment))
  if (!files) return
  const [address] = files
  if (address) await openAttch(address)
  else if (!isQuiet) showToast({ title: '找不到附件路径' })
}
