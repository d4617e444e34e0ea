import { defineStore } from 'pinia'
import type { StudentQuestion } from '../../api/paths'
import type { PeriodPractice, Poster } from '../types'
import { personal } from '../sessionEnd'

type Id = string | number

/** 7 and 9 → "7,9," */
const joinedIds = (ids?: Id[] | null) => (ids ?? []).map((id) => `${id},`).join('')

/** What is new of a question. */
export type QuestionChange = Pick<StudentQuestion, 'id'> & Partial<StudentQuestion>

/** What the learning pages hand on: changes of questions, and the practice that was opened. */
export const useSubscribeSubjectStore = personal(
  defineStore('subscribeSubject', {
    state: () => ({
      /** all that was new of questions since somebody signed in, in its order */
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
      /** A question was read, liked or collected: every page that shows it hears of it. */
      zanCollectWatchEvent(change: QuestionChange) {
        this.questionChanges.push(change)
      },
    },
  }),
)
