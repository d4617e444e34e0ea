import { defineStore } from 'pinia'
import type { StudentQuestion } from '../../api/paths'
import type { PeriodPractice, Poster } from '../types'
import { personal } from '../sessionEnd'

type Id = string | number

/** 7 and 9 → "7,9," */
const joinedIds = (ids?: Id[] | null) => (ids ?? []).map((id) => `${id},`).join('')

/** The changed fields of a question. */
export type QuestionChange = Pick<StudentQuestion, 'id'> & Partial<StudentQuestion>

/** Data that the learning pages share: changed questions, and the current practice. */
export const useSubscribeSubjectStore = personal(
  defineStore('subscribeSubject', {
    state: () => ({
      /** all changes since the login, in order */
      questionChanges: [] as QuestionChange[],
      posterList: [] as Poster[],
      examPlanclassesId: '' as Id,
      examSubjectIdList: '',
      currentPracticeWeekMonth: {} as PeriodPractice,
    }),
    actions: {
      updatePosterList(list: Poster[]) {
        this.posterList = list
      },
      setExamPlanclassesId(id: Id) {
        this.examPlanclassesId = id
      },
      setExamSubjectIdList(ids?: Id[] | null) {
        this.examSubjectIdList = joinedIds(ids)
      },
      setCurrentPracticeWeekMonth({
        subjectIdList,
        ...practice
      }: Omit<PeriodPractice, 'subjectIdList'> & { subjectIdList?: Id[] | null }) {
        this.currentPracticeWeekMonth = { ...practice, subjectIdList: joinedIds(subjectIdList) }
      },
      /** A question was read, liked or collected: updates every page that shows it. */
      zanCollectWatchEvent(change: QuestionChange) {
        this.questionChanges.push(change)
      },
    },
  }),
)
