import { templatePop } from '@/components/share-module/templatePop'
import { AS_LINK, TO_MOMENTS } from '@/components/share-pop/ways'
import { linkTo } from '@/kernel_module/common/router'
import type { ClassGroup } from '@/kernel_module/utils/timetable'

/** The data of the timetable page: plan class, week and lessons. */
interface Timetable {
  planclassesId?: string
  classesId?: string
  beginDate?: string
  endDate?: string
  count?: number
  dataList?: readonly ClassGroup[]
}

/** Shares a week of a class's timetable, as a link to a chat or as a table with a QR code to Moments. */
export default templatePop<Timetable>({
  tabs: [{ title: '分享课程表', type: 'templateTable' }],
  ways: [AS_LINK, TO_MOMENTS],
  layout: 'landscape',
  page: ({ dataList: _lessons, ...shown }) => ({
    ...linkTo('CLASSTIMETABLE', shown),
    consultants: ['studentHandleUserId', 'virtualHandleUserId', 'handleUserId'],
  }),
  relationId: ({ planclassesId, classesId }) => planclassesId || classesId,
  poster: (week) => ({ type: 'TemplateTable', ...week }),
})
