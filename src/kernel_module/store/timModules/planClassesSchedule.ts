import { defineStore } from 'pinia'
import type { GroupMemberRecord, SubjectGroups } from '../../api/paths'
import { personal } from '../sessionEnd'

/** Points that were just earned and the new total. Empty once they have been shown. */
export interface PointsBubbleNotice {
  showBubble: true
  point: number
  totalPoint: number
}
export type PendingPoints = PointsBubbleNotice | Record<string, never>

/** An item that staff choose from a list. */
export interface Choice {
  id: string
  name: string
}
export interface StudentChoice extends Choice {
  photo?: string
}
export interface JobChoice {
  stationId: string
  jobName: string
  companyName?: string
}
/** A group's class. Its lessons load when it is expanded. */
export interface GroupClass {
  id: string
  className: string
  children?: Choice[]
}
export interface ScheduleChoice extends Choice {
  classesId: string
  classesName: string
}
/** Data that class pages and the staff's messaging pages pass to each other. */
export const usePlanClassesScheduleStore = personal(
  defineStore('planClassesSchedule', {
    state: () => ({
      /** shows or hides all points bubbles */
      showBubble: true,
      /** the current subject has a test tree and a score forecast */
      showForecastScore: false,
      /** points from the last exam and the last punch card, for the next page to show */
      testExamPoint: {} as PendingPoints,
      punchCardPoint: {} as PendingPoints,

      /** the options in the staff's choosers, and the last choices there */
      relationClassesList: [] as Choice[],
      relationStudentList: [] as StudentChoice[],
      relationMessageList: [] as Choice[],
      relationStudentClassesList: [] as Choice[],
      relationJobList: [] as JobChoice[],
      subjectClassesList: [] as GroupClass[],
      groupClassesList: [] as GroupClass[],
      selectClasses: {} as Partial<Choice>,
      selectStudent: {} as Partial<Choice>,
      selectMessage: {} as Partial<Choice>,
      selectStudentClasses: {} as Partial<Choice>,
      selectJob: {} as Partial<JobChoice>,
      selectClassesSchedule: {} as Partial<ScheduleChoice>,

      groupList: [] as SubjectGroups[],
      /** supervisors and head teachers of the group whose chat is open */
      groupTeacherList: [] as GroupMemberRecord[],
      /** the search text for the staff's groups */
      searchContent: '',
    }),
    actions: {
      updateSubjectForecastScore(flag: boolean) {
        this.showForecastScore = flag
      },
      testExamPointEvent(points: PendingPoints) {
        this.testExamPoint = points
      },
      punchCardPointEvent(points: PendingPoints) {
        this.punchCardPoint = points
      },
      updateClasses(list: Choice[]) {
        this.relationClassesList = list
      },
      updateStudentList(list: StudentChoice[]) {
        this.relationStudentList = list
      },
      updateMeesageList(list: Choice[]) {
        this.relationMessageList = list
      },
      updateStudentClassesList(list: Choice[]) {
        this.relationStudentClassesList = list
      },
      updateJobList(list: JobChoice[]) {
        this.relationJobList = list
      },
      updateSubjectClassesList(list: GroupClass[]) {
        this.subjectClassesList = list
      },
      updateGroupClassesList(list: GroupClass[]) {
        this.groupClassesList = list
      },
      updateSelectClasses(choice: Partial<Choice>) {
        this.selectClasses = choice
      },
      updateSelectStudent(choice: Partial<Choice>) {
        this.selectStudent = choice
      },
      updateSelectMessage(choice: Partial<Choice>) {
        this.selectMessage = choice
      },
      updateSelectStudentClasses(choice: Partial<Choice>) {
        this.selectStudentClasses = choice
      },
      updateSelectJob(choice: Partial<JobChoice>) {
        this.selectJob = choice
      },
      updateSelectClassesSchedule(choice: Partial<ScheduleChoice>) {
        this.selectClassesSchedule = choice
      },
      updateGroupList(list: SubjectGroups[]) {
        this.groupList = list
      },
      updateGroupTeacherList(list: GroupMemberRecord[]) {
        this.groupTeacherList = list
      },
      updateSearchContent(text: string) {
        this.searchContent = text
      },
    },
  }),
)
