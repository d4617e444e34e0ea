/*
 * Gives the ids and types with which tests can open learner pages, keyed by page path. The ids are
 * worked out once, on import, from the demo school, so they follow its data, while the types are
 * fixed strings.
 */
import { groupIdOf } from '../../demo/school/chats'
import { examsOf, handInOf } from '../../demo/school/exams'
import { id } from '../../demo/school/ids'
import { learner, lesson, org, subject } from '../support/lesson'

/**
 * Takes the first exam that the learner has handed in. The `!` checks nothing at run time: without
 * such an exam, reading `handedIn.id` below throws on import.
 */
const handedIn = [...examsOf(org).values()].find((exam) => handInOf(learner, exam))!

/** The query parameters that pages need to have something to show, besides those of a lesson. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesLearn/pages/achievementReport/achievementReport': { examId: handedIn.id },
  '/pagesLearn/pages/chat/chat': { groupID: groupIdOf(lesson.course.planId, subject.id) },
  '/pagesLearn/pages/homework/homeworks': { type: '1' },
  '/pagesLearn/pages/music/music': { id: lesson.course.id },
  '/pagesLearn/pages/music/manuscripts': { id: lesson.activityId },
  '/pagesLearn/pages/openClassList/openClass/chapterResourceList/resDetail/exam': { id: handedIn.id },
  '/pagesLearn/pages/practice/practiceStudy': { type: '1' },
  '/pagesLearn/pages/practiceInWeekMonth/practiceInWeekMonth': { type: '1', subjectIdList: subject.id },
  '/pagesLearn/pages/testInDiffTime/testInDiffTime': { type: '1' },
  '/pagesLearn/pages/teacherDetails/teacherDetails': { id: id('teacherzhixing', 1) },
}
