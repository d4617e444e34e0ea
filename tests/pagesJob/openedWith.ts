/*
 * Maps page routes to the query parameters that tests open them with, so that a page which looks
 * up its record by id is given one. The ids are computed by the demo school's own function instead
 * of being copied as text, and the records of a learner nest the id of a user in the name. Two
 * small values hold the parameter sets that several routes share.
 */
import { id } from '../../demo/school/ids'

/**
 * Three routes refer to this same object, so a change to it reaches all of them.
 */
const job = { stationId: id('jobzhixing', 1) }
/**
 * The flag is text because query parameters are text. For 'work' the inner name is "work" followed
 * by the id of user 1.
 */
const entry = (kind: string) => ({ isUpdate: 'true', id: id(`${kind}${id('user', 1)}`, 1) })

/** The query parameters that pages need to have something to show. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesJob/pages/appliedDetails/appliedDetails': { id: id(`application${id('user', 1)}`, 4) },
  '/pagesJob/pages/recommend/jobDetail/jobDetail': { id: id('jobzhixing', 1) },
  '/pagesJob/pages/recommend/expect/expect': { isUpdate: 'true' },
  '/pagesJob/pages/discussComment/discussComment': { id: id('topiczhixing', 1) },
  '/pagesJob/pages/discussQuestionList/discussQuestionList': { id: id('posttopiczhixing0', 11) },
  '/pagesJob/pages/informationDetails/informationDetails': { id: id('documentzhixing', 1) },
  '/pagesJob/pages/recruitReadDetail/recruitReadDetail': { id: id('articlezhixing', 1) },
  '/pagesJob/pages/bookDetail/bookDetail': { id: id('ebookzhixing', 1) },
  '/pagesJob/pages/bookDetail/bookListen': { id: id('ebookzhixing', 1) },
  '/pagesJob/pages/eBook/cloumnDetail': { id: id('bookColumnzhixing', 1) },
  '/pagesJob/pages/eBook/settlement': { id: id('readingPlanzhixing', 1), dredgeDay: '12', money: '198' },
  '/pagesJob/pages/recommend/guidance/guidance': job,
  '/pagesJob/pages/recommend/interviewFlow/interviewFlow': job,
  '/pagesJob/pages/recommend/question/question': { testId: id('competencyTest', 1), isHideTip: 'true' },
  '/pagesJob/pages/recommend/savedResource/savedResource': job,
  '/pagesJob/pages/resumeModule/educationExperience/educationExperience': entry('education'),
  '/pagesJob/pages/resumeModule/selfIntroduction/selfIntroduction': entry('resume'),
  '/pagesJob/pages/resumeModule/trainingRecord/trainingRecord': entry('training'),
  '/pagesJob/pages/resumeModule/workExperience/workExperience': entry('work'),
  '/pagesJob/pages/liveRoomDetail/liveRoomDetail': { id: id('liveRoomzhixing', 1) },
}
