import { kept } from '../lib/state'
import { picture } from '../static/pictures'
import { boardsOf } from './boards'
import * as chenghu from './classes/chenghu'
import { makeExams, makeResources } from './classes/resources'
import { type ClassSeed, type LessonSeed, type PlanSeed, type PublicClassSeed, terms } from './classes/seeds'
import type { Course, Lesson, PlanClass, Subject } from './classes/types'
import * as zhixing from './classes/zhixing'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { catalogues, type Product, productsOf } from './products'
import { progressOf } from './progress'
import { personNamed } from './school'
import { teacher } from './teachers'
import { day, evening, morning, running, type Slot } from './time'

export type * from './classes/types'

const seedsOf: Record<string, { plans: PlanSeed[]; publicClasses: PublicClassSeed[] }> = {
  zhixing,
  chenghu,
  luxi: { plans: [], publicClasses: [{ name: '一碗面的热量', teacher: '陶青禾' }] },
}

export interface Study {
  plans: PlanClass[]
  publicCourses: Course[]
  courses: Map<string, Course>
  lessons: Map<string, Lesson>
}

const slots = { running, morning: () => morning(0), evening: () => evening(0) }

export const studyOf = kept((org: Org): Study => {
  const courses = new Map<string, Course>()
  const lessons = new Map<string, Lesson>()

  function addLesson(course: Course, seed: string | LessonSeed, slot: () => Slot) {
    const { name, isFree, isAtVendor, isWithoutVideo, material }: LessonSeed =
      typeof seed === 'string' ? { name: seed } : seed
    const count = lessons.size + 1
    const lesson: Lesson = {
      id: id(`lesson${org.ocode}`, count),
      activityId: id(`activity${org.ocode}`, count),
      name,
      isOnline: !course.isOffline,
      isTrial: !!isFree,
      pushType: isAtVendor ? 2 : 1,
      hasVideo: !isWithoutVideo,
      slot,
      course,
      resources: [],
      exams: [],
    }
    lesson.exams = makeExams(lesson)
    lesson.resources = makeResources(lesson, material?.(lesson))
    course.lessons.push(lesson)
    lessons.set(lesson.id, lesson)
  }

  function addCourse(planId: string, seed: ClassSeed): Course {
    const by = teacher(org, seed.teacher)
    const course: Course = {
      id: id(`class${org.ocode}`, courses.size + 1),
      name: seed.name,
      cover: seed.cover ?? picture('cover', by.name, seed.name),
      remark: `<p>${by.name}老师带你学《${seed.name}》。</p><p>${by.position}，课后提供回放、讲义与练习。</p>`,
      terms: terms[seed.terms ?? 'owned'],
      isOffline: !!seed.isOffline,
      teacher: by,
      planId,
      lessons: [],
    }
    courses.set(course.id, course)
    return course
  }

  /** Lessons count from today, or from the last day of a plan class that has ended. */
  function makeCourse(planId: string, seed: ClassSeed, lastDay: number): Course {
    const { lessons: titles = [], past = 0, today } = seed
    const course = addCourse(planId, seed)
    titles.forEach((title, at) => {
      // Classes without a lesson today have one every second day, starting tomorrow.
      const days = Math.min(lastDay, 0) + (at - past) * 2 + (today ? 0 : 1)
      addLesson(course, title, days === 0 && today ? slots[today] : () => evening(days))
    })
    const topics = course.lessons.map(({ name }) => `<li>${name}</li>`).join('')
    if (topics) course.remark += `<section><h3>你会学到</h3><ul>${topics}</ul></section>`
    return course
  }

  function makePlan(seed: PlanSeed, at: number): PlanClass {
    const planId = id(`plan${org.ocode}`, at + 1)
    const headTeacher = teacher(org, seed.headTeacher)
    return {
      id: planId,
      name: seed.name,
      boardId: boardsOf(org).find(({ name }) => name === seed.board)!.id,
      startDate: day(seed.days[0]),
      endDate: day(seed.days[1]),
      isFinished: !!seed.isFinished,
      isFull: !!seed.isFull,
      teachers: [...new Set([...seed.teachers.map((name) => teacher(org, name)), headTeacher])],
      headTeacher,
      members: new Set(seed.members.map((name) => personNamed(org, name))),
      subjects: seed.subjects.map((subject, count) => ({
        id: id(`subject${planId}`, count + 1),
        name: subject.name,
        examDate: day(subject.examIn),
        hasForecast: !!subject.hasForecast,
        courses: subject.classes.map((one) => makeCourse(planId, one, seed.days[1])),
      })),
    }
  }

  const sold = productsOf(org).filter(({ lessons }) => lessons)
  const plans = [...seedsOf[org.ocode].plans, ...sold.map(soldPlan)].map(makePlan)
  const publicCourses = seedsOf[org.ocode].publicClasses.map(({ name, teacher: by, module }, at) => {
    const course = addCourse('', { name, teacher: by })
    course.module = module ?? catalogues[org.ocode][0].name
    addLesson(course, { name, isFree: true }, at ? () => evening(at) : running)
    return course
  })
  return { plans, publicCourses, courses, lessons }
})

/** Days until a purchased class and its exam end. */
const SOLD_FOR = 180

/** The plan class for a product with its own lessons. Half of them are over and can be watched, the others follow. */
const soldPlan = ({ name, board, cover, teachers, lessons = [], boughtBy = [] }: Product): PlanSeed => ({
  name,
  board,
  days: [-lessons.length, SOLD_FOR],
  teachers: teachers.map((one) => one.name),
  headTeacher: teachers[0].name,
  members: boughtBy,
  subjects: [
    {
      name: '全部课程',
      examIn: SOLD_FOR,
      classes: [{ name, cover, teacher: teachers[0].name, lessons, past: Math.ceil(lessons.length / 2) }],
    },
  ],
})

export const planOf = (org: Org, planId: string) => studyOf(org).plans.find(({ id }) => id === planId)

/** The plan classes that the user learns or teaches in. */
export const plansOf = (user: User, org: Org) =>
  studyOf(org).plans.filter(
    ({ members, teachers }) => members.has(user) || teachers.some(({ id }) => id === user.id),
  )

/** The plan class that buyers of this product join. Activities have none. */
export const planOfProduct = (org: Org, { name, opens = name }: Product) =>
  studyOf(org).plans.find((plan) => plan.name === opens)

export function joinPlan({ id: planId, members }: PlanClass, user: User): void {
  if (members.has(user)) return
  members.add(user)
  progressOf(user).joined.add(planId)
}

export const lessonsOf = (subjects: Subject[]): Lesson[] =>
  subjects.flatMap(({ courses }) => courses.flatMap(({ lessons }) => lessons))

export const currentLessons = (user: User, org: Org) =>
  plansOf(user, org)
    .filter(({ isFinished }) => !isFinished)
    .flatMap(({ subjects }) => lessonsOf(subjects))
