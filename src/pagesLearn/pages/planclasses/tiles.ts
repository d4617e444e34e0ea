/*
 * Defines the tiles of a plan class page and what a tap on each one does. The page calls tilesFor
 * with the school's flags and the subjects to learn which tiles to show, and later passes a
 * TilePlace to the open function of the tapped tile. Most tiles only turn that place into the
 * query of a route. The others first fill a store, check the subject, find the question bank or
 * ask the gateway for a group. Nothing is kept here between taps.
 */
import { openOnWeb } from '@/components/class-list/openClass'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ClassCardRecord, PlanSubject, TileFlags } from '@/kernel_module/api/paths'
import { $goto } from '@/kernel_module/common/router'
import { useSubscribeSubjectStore } from '@/kernel_module/store/modules/subscribeSubject'
import type { PlanClass } from '@/kernel_module/store/types'
import { lookUp } from '@/kernel_module/tools/pages/lookUp'
import { isYes, pack } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

/** The context of a tapped tile. */
export interface TilePlace {
  planClass: PlanClass
  /**
   * The order matters, since the question bank is taken from the last subject that has one. The
   * ids are also passed on in this order.
   */
  subjects: readonly PlanSubject[]
  /** the selected subject; a plan class may have none yet */
  subject?: PlanSubject
}

export interface Tile {
  name: string
  icon: string
  /** shows only if the school has turned this on */
  flag?: keyof TileFlags
  /** shows only if the plan class has a question bank */
  needsQuestionBank?: boolean
  /**
   * Some tiles return a promise and others nothing useful, so a caller can't rely on the result.
   */
  open: (place: TilePlace) => unknown
}

/**
 * Comparing as text accepts both the number 0 and '0'. A missing attrType becomes 'undefined' and
 * doesn't match.
 */
const isQuestionBank = ({ attrType }: ClassCardRecord) => String(attrType) === '0'

/** The question bank of the last subject that has one. */
const questionBankOf = (subjects: readonly PlanSubject[]): ClassCardRecord | undefined =>
  subjects.map(({ children }) => children?.find(isQuestionBank)).findLast((bank) => bank)

const idsOf = (subjects: readonly PlanSubject[]) => subjects.map(({ subjectId }) => subjectId)

/**
 * The query that the daily, weekly and monthly tiles share. Ids 3 and 7 become the text '3,7', and
 * no subjects give an empty text.
 */
const practiceOf = ({ planClass: { planclassesId, planclassesName }, subjects }: TilePlace) => ({
  planclassesId,
  subjectIdList: idsOf(subjects).join(),
  planclassesName,
})

function openDailyPractice(place: TilePlace) {
  // The store is filled before the page opens, so the page can read it from the start. The store
  // takes the ids as an array, while the query has them as one text.
  useSubscribeSubjectStore().setExamPlanclassesId(place.planClass.planclassesId ?? '')
  useSubscribeSubjectStore().setExamSubjectIdList(idsOf(place.subjects))
  $goto('PRACTICEDETAIL', practiceOf(place))
}

/** Only some subjects have a test tree and a forecast. */
const whereForecast = (open: (place: TilePlace) => void) => (place: TilePlace) =>
  place.subject && !isYes(place.subject.showForecastScore)
    ? showToast({ title: '科目未开通此功能' })
    : open(place)

/**
 * Without a bank this does nothing, but then tilesFor doesn't show the tile either. The fields
 * after the spread win over the bank's own: the class is the one on the page, and attrType is text
 * even if the record has a number.
 */
function openQuestionBank({ planClass: { planclassesId }, subjects }: TilePlace) {
  const bank = questionBankOf(subjects)
  return bank && openOnWeb({ ...bank, planclassesId, attrType: '0' })
}

async function openGroupChat({ planClass: { planclassesId, planclassesName }, subject }: TilePlace) {
  const question = { subjectId: subject?.subjectId, planclassesId }
  const groupID = await lookUp(getAction(globel.getGroupId, question))
  // The order of these two checks matters. Undefined means that the lookup gave no answer, so
  // nothing more is said here. Any other empty result is an answer, namely that there is no group,
  // and gets the toast.
  if (groupID === undefined) return
  if (!groupID) return showToast({ title: '班级群还没有开通' })
  $goto('CLASSCHAT', { groupID, chatType: 'GROUP', planclassesId, planclassesName })
}

/** In their order on the page. */
const tiles: readonly Tile[] = [
  {
    name: '预习',
    icon: '/static/imgs/app/preview.png',
    open: ({ planClass: { planclassesId } }) => $goto('PLANCLASSESPREVIEW', { planclassesId }),
  },
  {
    name: '考点树',
    icon: '/static/imgs/app/testTree.png',
    flag: 'treeFlag',
    open: whereForecast(({ planClass: { planclassesId, planclassesName }, subject }) =>
      $goto('TESTTREE', { subjectId: subject?.subjectId ?? '', planclassesId, planclassesName }),
    ),
  },
  {
    name: '每日一练',
    icon: '/static/imgs/app/dailyPractice.png',
    flag: 'dayFlag',
    open: openDailyPractice,
  },
  {
    name: '每周一测',
    icon: '/static/imgs/app/weekPractice.png',
    flag: 'weekFlag',
    // The weekly and monthly tiles open the same page, and only the type tells them apart: 1 here,
    // 2 for the monthly one.
    open: (place) => $goto('PRACTICEINWEEKMONTH', { type: 1, ...practiceOf(place) }),
  },
  {
    name: '每月一考',
    icon: '/static/imgs/app/monthPractice.png',
    flag: 'monthFlag',
    open: (place) => $goto('PRACTICEINWEEKMONTH', { type: 2, ...practiceOf(place) }),
  },
  {
    name: '题库',
    icon: '/static/imgs/app/questionLib.png',
    needsQuestionBank: true,
    open: openQuestionBank,
  },
  {
    name: '学习报告',
    icon: '/static/imgs/app/report.png',
    open: ({ planClass: { planclassesId } }) => $goto('PLANCLASSESREPORT', { planclassesId }),
  },
  {
    name: '智能面试',
    icon: '/static/imgs/app/interview.png',
    flag: 'interviewFlag',
    // This route spells its keys planClassId and planClassName, unlike the other routes here.
    open: ({ planClass: { planclassesId, planclassesName } }) =>
      $goto('INTERVIEWLIST', { planClassId: planclassesId, planClassName: planclassesName }),
  },
  {
    name: '往期课程',
    icon: '/static/imgs/app/history.png',
    flag: 'historyFlag',
    open: ({ planClass: { planclassesId, planclassesName, courseType } }) =>
      $goto('LEARN_HISTORY', { planclassesId, planclassesName, courseType }),
  },
  {
    name: '音频课',
    icon: '/static/imgs/drawable-xxxhdpi/ic_book_audio.png',
    open: () => $goto('MUSICLIST', { title: pack('音频课') }),
  },
  {
    name: '任务中心',
    icon: '/static/imgs/app/task.png',
    open: ({ planClass: { planclassesId } }) => $goto('UNFINISH', { planclassesId }),
  },
  { name: '班级群', icon: '/static/imgs/new-learn/planclasses_chat.png', open: openGroupChat },
  { name: '答疑区', icon: '/static/imgs/new-learn/answering.png', open: () => $goto('ANSWERING') },
  {
    name: '预测分',
    icon: '/static/imgs/new-learn/forest_score.png',
    open: whereForecast(({ planClass, subject }) => {
      const { planclassesId, classesId, scheduleId, planclassesName } = planClass
      // whereForecast lets a place without a subject through, so the id may be missing here.
      const subjectId = subject?.subjectId ?? ''
      $goto('TESTFORECAST', { planclassesId, classesId, scheduleId, subjectId, planclassesName })
    }),
  },
]

/**
 * Keeps the order of the list. A tile that needs a question bank is judged by that alone, so a
 * flag on the same tile would have no effect. With no bank and no flag set to yes, 7 of the 14
 * tiles remain.
 */
export function tilesFor(flags: TileFlags, subjects: readonly PlanSubject[]): Tile[] {
  const bank = questionBankOf(subjects)
  return tiles.filter(({ flag, needsQuestionBank }) =>
    needsQuestionBank ? bank : !flag || isYes(flags[flag]),
  )
}
