import { kept } from '../lib/state'
import { boardsOf } from './boards'
import {
  type ClassSeed,
  type PlanSeed,
  planSeeds,
  publicClassSeeds,
  type Terms,
  terms,
} from './classes/seeds'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { makeExams, makeResources, type Exam, type Resource } from './classes/resources'
import { type Teacher, teacher } from './teachers'
import { date, evening, morning, running, type Slot, stateOfSlot } from './time'

export interface Lesson {
  id: string
  activityId: string
  name: string
  isOnline: 0 | 1
  isTrial: 0 | 1
  pushType: 1 | 2
  /** Asked for each time: today's live lesson is always under way. */
  slot: () => Slot
  course: Course
  resources: Resource[]
  exams: Exam[]
}

/** What the app calls a class: a row of lessons by one teacher. */
export interface Course {
  id: string
  name: string
  cover: string
  remark: string
  terms: Terms
  teacher: Teacher
  planId: string
  lessons: Lesson[]
}

export interface Subject {
  id: string
  name: string
  examIn: number
  hasForecast: boolean
  courses: Course[]
}

export interface PlanClass {
  id: string
  name: string
  boardId: string
  startDate: string
  endDate: string
  isFinished: boolean
  isFull: boolean
  teachers: Teacher[]
  subjects: Subject[]
}

export interface Study {
  plans: PlanClass[]
  publicCourses: Course[]
  courses: Map<string, Course>
  lessons: Map<string, Lesson>
}

const slots = { running, morning: () => morning(0), evening: () => evening(0) }

export const studyOf = kept(makeStudy)

function makeStudy(org: Org): Study {
  const courses = new Map<string, Course>()
  const lessons = new Map<string, Lesson>()

  function addLesson(course: Course, title: string, slot: () => Slot) {
    const count = lessons.size + 1
    const lesson: Lesson = {
      id: id(`lesson${org.ocode}`, count),
      activityId: id(`activity${org.ocode}`, count),
      name: title.replace(/^[@*]/, ''),
      isOnline: title.startsWith('@') ? 0 : 1,
      isTrial: title.startsWith('*') ? 1 : 0,
      pushType: count % 6 === 5 ? 2 : 1,
      slot,
      course,
      resources: [],
      exams: [],
    }
    lesson.resources = makeResources(lesson, course.lessons.length === 0)
    lesson.exams = makeExams(lesson)
    course.lessons.push(lesson)
    lessons.set(lesson.id, lesson)
  }

  function addCourse(
    planId: string,
    { name, teacher: teacherName, terms: kind = 'owned' }: Omit<ClassSeed, 'lessons' | 'past'>,
  ) {
    const by = teacher(org, teacherName)
    const course: Course = {
      id: id(`class${org.ocode}`, courses.size + 1),
      name,
      cover: `/cdn/data/img/cover/${encodeURIComponent(`${by.name}-${name}`)}.png`,
      remark: `<p>${by.name}老师带你学《${name}》。</p><p>${by.position}，课后提供回放、讲义与练习。</p>`,
      terms: terms[kind],
      teacher: by,
      planId,
      lessons: [],
    }
    courses.set(course.id, course)
    return course
  }

  function makeCourse(planId: string, seed: ClassSeed) {
    const course = addCourse(planId, seed)
    seed.lessons.forEach((title, at) => {
      // Classes without a lesson today meet on the days between.
      const days = (at - seed.past) * 2 + (seed.today ? 0 : 1)
      addLesson(course, title, days === 0 && seed.today ? slots[seed.today] : () => evening(days))
    })
    const topics = course.lessons.map(({ name }) => `<li>${name}</li>`).join('')
    if (topics) course.remark += `<section><h3>你会学到</h3><ul>${topics}</ul></section>`
    return course
  }

  function makePlan(seed: PlanSeed, at: number): PlanClass {
    const planId = id(`plan${org.ocode}`, at + 1)
    return {
      id: planId,
      name: seed.name,
      boardId: boardsOf(org).find(({ name }) => name === seed.board)!.id,
      startDate: date(seed.days[0]),
      endDate: date(seed.days[1]),
      isFinished: !!seed.isFinished,
      isFull: !!seed.isFull,
      teachers: seed.teachers.map((name) => teacher(org, name)),
      subjects: seed.subjects.map((subject, count) => ({
        id: id(`subject${planId}`, count + 1),
        name: subject.name,
        examIn: subject.examIn,
        hasForecast: !!subject.hasForecast,
        courses: subject.classes.map((one) => makeCourse(planId, one)),
      })),
    }
  }

  const plans = planSeeds[org.ocode].map(makePlan)
  const publicCourses = publicClassSeeds[org.ocode].map(([name, by], at) => {
    const course = addCourse('', { name, teacher: by })
    addLesson(course, `*${name}`, at ? () => evening(at) : running)
    return course
  })
  return { plans, publicCourses, courses, lessons }
}

/** The plan classes of a learner: none for a visitor and for an account made just now. */
export const plansOf = (user: User, org: Org) => (user.isEnrolled ? studyOf(org).plans : [])

export const currentLessons = (user: User, org: Org) =>
  plansOf(user, org)
    .filter(({ isFinished }) => !isFinished)
    .flatMap((plan) => plan.subjects.flatMap(({ courses }) => courses.flatMap(({ lessons }) => lessons)))

export const planOf = (org: Org, planId: string) => studyOf(org).plans.find(({ id }) => id === planId)

/** What a learner has done with lessons: signed in, evaluated, watched. */
export interface Progress {
  signed: Set<string>
  appraised: Set<string>
  recentLesson?: string
}
export const progressOf = kept((_user: User): Progress => ({ signed: new Set(), appraised: new Set() }))

/** The lesson as the app's class pages read it. */
export function lessonRecord(lesson: Lesson, user: User) {
  const slot = lesson.slot()
  const { signed, appraised } = progressOf(user)
  return {
    id: lesson.id,
    scheduleName: lesson.name,
    ...slot,
    isOnline: lesson.isOnline,
    state: stateOfSlot(slot),
    sign: signed.has(lesson.id),
    appraise: appraised.has(lesson.id),
    isTrial: lesson.isTrial,
    pushType: lesson.pushType,
    exams: lesson.exams,
  }
}

/** A class as cards show it. */
export function courseCard(course: Course) {
  const { id: courseId, name, cover, teacher: by, planId, lessons } = course
  const { status = 1, hasSuit, isTrialClass = 0, attrType = '' } = course.terms
  return {
    id: courseId,
    classesId: courseId,
    planclassesId: planId,
    className: name,
    classesName: name,
    cover,
    lecturerId: by.id,
    lecturerName: by.name,
    lecturerPhoto: by.photo,
    photo: by.photo,
    status,
    suitId: hasSuit ? id('suit', 1) : '',
    isTrialClass,
    attrType,
    classesType: '',
    scheduleNum: lessons.length,
    startedOrFinishedScheduleCount: lessons.filter((lesson) => stateOfSlot(lesson.slot()) > 0).length,
  }
}
