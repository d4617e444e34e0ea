/** Daily, weekly and monthly tests of a subject. */
import dayjs, { type Dayjs } from 'dayjs'
import type { PlanClass } from '../classes'
import { id } from '../ids'
import { fullPaper, longPaper, quickPaper, shortPaper } from './papers'
import type { Exam, TestKind } from './types'

interface Rhythm {
  /** how many tests were over when the demo started */
  past: number
  /** how many subjects of a plan class have such tests */
  subjects: number
  testTime?: number
  span: (at: number) => [first: Dayjs, last: Dayjs]
  title: (first: Dayjs, count: number, name: string) => string
}

const monday = () => dayjs().subtract((dayjs().day() + 6) % 7, 'day')

const rhythms: Record<TestKind, Rhythm> = {
  0: {
    past: 13,
    subjects: 2,
    testTime: 10,
    span: (at) => [dayjs().add(at, 'day'), dayjs().add(at, 'day')],
    title: (first, _count, name) => `${first.format('M月D日')} ${name}`,
  },
  1: {
    past: 13,
    subjects: 3,
    testTime: 20,
    span: (at) => [monday().add(at, 'week'), monday().add(at, 'week').add(6, 'day')],
    title: (_first, count, name) => `第${count}周 ${name}`,
  },
  2: {
    past: 8,
    subjects: 2,
    span: (at) => {
      const first = dayjs().startOf('month').add(at, 'month')
      return [first, first.endOf('month')]
    },
    title: (first, _count, name) => `${first.format('M月')} ${name}`,
  },
}

/** Current tests with other papers than the usual ten questions, by kind and subject. */
const special: Record<string, Pick<Exam, 'knowName' | 'testTime' | 'paper'>> = {
  '1 1': { knowName: '综合案例：各种题型', testTime: 30, paper: fullPaper },
  '1 2': { knowName: '一分钟快答', testTime: 1, paper: () => quickPaper('一分钟快答') },
  '2 0': { knowName: '百题模拟考', testTime: 120, paper: longPaper },
}

const dayOf = (time: Dayjs) => time.format('YYYY-MM-DD')

/** Counts from the current period. Latest first, from the end of the plan class. */
function periodsOf({ past, span }: Rhythm, { endDate }: PlanClass): number[] {
  const periods: number[] = []
  for (let at = -past; dayOf(span(at)[0]) <= endDate; at++) periods.unshift(at)
  return periods
}

export function testsOfPlan(plan: PlanClass, board = ''): Exam[] {
  const subjects = plan.subjects.filter(({ courses }) => courses.some(({ lessons }) => lessons.length))
  return (Object.keys(rhythms) as unknown as TestKind[]).flatMap((kind) => {
    const { past, subjects: count, testTime, span, title } = rhythms[kind]
    return periodsOf(rhythms[kind], plan).flatMap((at) =>
      subjects.slice(0, count).map((subject, place): Exam => {
        const [first, last] = span(at)
        const number = past + 1 + at
        const key = `test${kind}${subject.id}`
        const own = at === 0 && board === '护士资格' ? special[`${kind} ${place}`] : undefined
        const about = own ?? {
          knowName: subject.name,
          testTime,
          paper: () => shortPaper(`${key}${number}`, { board }),
        }
        return {
          id: id(key, number),
          title: title(first, number, about.knowName),
          knowId: id(`know${subject.id}`, number),
          from: dayOf(first),
          to: dayOf(last),
          // The next test is always announced.
          announced: dayOf(span(at - 1)[0]),
          kind: String(kind) as TestKind,
          subject,
          ...about,
        }
      }),
    )
  })
}
