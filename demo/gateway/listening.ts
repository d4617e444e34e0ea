/** The classes' audio versions and preparation material. */
import { type Call, gateway, raw } from '../lib/gateway'
import { type Lesson, planOf, studyOf } from '../school/classes'
import { day, shown } from '../school/time'

/**
 * Flattens the class's subjects into one list of courses. An unknown class gives an empty list, so
 * the handlers below return nothing instead of failing.
 */
const coursesAsked = ({ org, body }: Call) =>
  planOf(org, body.planclassesId)?.subjects.flatMap(({ courses }) => courses) ?? []

/** The audio version's text. */
function manuscript({ name, course }: Lesson): string {
  // The closing tip names the first other lesson of the course, not the next one. In a course with
  // A, B and C, the text for A points to B, while those for B and C point to A. A course with a
  // single lesson gets the other ending.
  const others = course.lessons.filter((lesson) => lesson.name !== name).map((lesson) => lesson.name)
  const paragraphs = [
    `大家好，我是${course.teacher.name}。这一讲我们说“${name}”。`,
    '走在路上听的时候，不必记细节。先听出三件事：它解决什么问题，什么时候用，最容易错在哪里。',
    `<b>解决什么问题。</b>把“${name}”放回病房里想：谁需要它，不做会怎样。想得出画面，就不会和别的内容混在一起。`,
    '<b>什么时候用。</b>题目里常常只给一两个信号，比如时间、数值、病人说的一句话。听到信号，就要想到它。',
    '<b>最容易错在哪里。</b>顺序。考试里一半的失分，是步骤都会，先后颠倒。闭上眼睛，把步骤从头到尾说一遍。',
    others.length
      ? `听完以后，可以接着听“${others[0]}”，两讲合在一起就是一道综合题。`
      : '听完以后，把今天的三件事讲给身边的人听。',
    '我们下一讲见。',
  ]
  // The paragraphs contain b tags of their own, so they are inserted as HTML.
  return `<h2>${name}</h2>${paragraphs.map((text) => `<p>${text}</p>`).join('')}`
}

export default gateway({
  // Courses without lessons and offline courses are left out. The handler builds the state and
  // data fields itself, hence raw.
  getAudioClassesList: (call) =>
    raw({
      state: 1,
      data: coursesAsked(call)
        .filter(({ lessons, isOffline }) => lessons.length && !isOffline)
        .map(({ id, name, cover }) => ({ id, icon: cover, title: name })),
    }),
  getAudioInfo: ({ org, body, fail }) => {
    // The id in the body is the activity's, not the lesson's, so the lessons are searched by value
    // instead of by their key.
    const lesson = [...studyOf(org).lessons.values()].find(({ activityId }) => activityId === body.id)
    return lesson ? manuscript(lesson) : fail(0, '没有文稿')
  },

  /** Includes yesterday's lessons, for learners who missed one. */
  getLivePreviewList: (call) =>
    coursesAsked(call)
      .flatMap(({ lessons }) => lessons)
      .filter((lesson) => lesson.slot().startTime >= day(-1))
      .sort((a, b) => a.slot().startTime.localeCompare(b.slot().startTime))
      .map((lesson) => ({
        scheduleId: lesson.id,
        planclassesId: lesson.course.planId,
        classesId: lesson.course.id,
        classesName: lesson.course.name,
        scheduleName: lesson.name,
        cover: lesson.course.cover,
        startTime: shown(lesson.slot().startTime),
        endTime: shown(lesson.slot().endTime),
      })),
})
