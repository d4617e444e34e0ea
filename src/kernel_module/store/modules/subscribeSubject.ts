import { defineStore } from 'pinia'
import type { Answer, PeriodPractice, Poster, Subject, Subscription } from '../types'
import { personal } from '../sessionEnd'

type Id = string | number

/** 7 and 9 → "7,9," */
const joinedIds = (ids?: Id[] | null) => (ids ?? []).map((id) => `${id},`).join('')

const replaced = (list: Answer[], answer: Answer) =>
  list.map((known) => (known.id === answer.id ? { ...answer } : known))

/** What the learning pages hand on: subscribed subjects, lists of questions, and the practice that was opened. */
export const useSubscribeSubjectStore = personal(
  defineStore('subscribeSubject', {
    state: () => ({
      subscribeList: [] as Subscription[],
      /** The subjects of each subscription, by its id. */
      relationSubject: {} as Record<string, Subject[]>,
      answerList: [] as Answer[],
      otherAnswerList: [] as Answer[],
      posterList: [] as Poster[],
      examPlanclassesId: '' as Id,
      examSubjectIdList: '',
      currentPracticeWeekMonth: {} as PeriodPractice,
    }),
    actions: {
      updateSubscribeList(list: Subscription[]) {
        this.subscribeList = list
      },
      updateRelationSubject(subjects: Record<string, Subject[]>) {
        this.relationSubject = subjects
      },
      updateCurrentAnswerList(list: Answer[]) {
        this.answerList = list
      },
      updateOtherAnswerList(list: Answer[]) {
        this.otherAnswerList = list
      },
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
      /** A question that was read, liked or collected shows its new counts in the lists, too. */
      async zanCollectWatchEvent(answer: Answer) {
        if (this.answerList.length) this.updateCurrentAnswerList(replaced(this.answerList, answer))
        if (this.otherAnswerList.length) this.updateOtherAnswerList(replaced(this.otherAnswerList, answer))
      },
    },
  }),
)
