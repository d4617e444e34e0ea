/*
 * Checks an exam from its file to its result: completeness of answers, grading, scores, the stored
 * answers shown in a review, and progress kept between visits. The tables of cases feed small
 * questions to `isFilled` and `gradeExam`, while the tests of progress save and restore whole sets
 * under different learners, clocks and open copies. Tests share the question constants, so those
 * that fill in a comprehensive question work on the copies that `withScores` makes.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { $store } from '../store'
import { endSession } from '../store/sessionEnd'
import { request } from '@/phone/http'
import { asCollected, getExamContentByOs, withAnswers, withScores } from './documents'
import { gradeExam, summedUp } from './grading'
import { examProgress } from './progress'
import { isFilled, type EntryLine, type ExamQuestion, type Mark, type UserAnswer } from './records'

// The mock also reaches `./documents`, because Vitest moves this call above the imports. The last
// test sets the answer.
vi.mock('@/phone/http')

const DAY = 24 * 60 * 60 * 1000

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})

const line = (jd: number | string, subType: string, option: string): EntryLine => ({
  jd,
  type: subType.slice(0, 2),
  subType,
  option,
})
/**
 * Numbers the blanks from 1: in `typed('37', 'pH')`, letter 2 has the text pH. `undefined` makes a
 * blank that was shown but not filled in.
 */
const typed = (...texts: (string | undefined)[]) =>
  texts.map((userAnswer, at) => ({ letter: String(at + 1), userAnswer }))

const blanks = {
  type: '4',
  list: [
    { letter: '1', answerOption: '37' },
    { letter: '2', answerOption: 'pH' },
  ],
}
// Every row but the first is partly filled in, so a check that is content with some answer would
// fail here. Each row is laid over a choice with id 1.
test.each<[string, Partial<ExamQuestion>, boolean]>([
  ['a choice', { type: 1, userAnswer: 'B' }, true],
  ['an empty blank', { type: 4, userAnswer: typed('37', '') }, false],
  ['a missing pair', { type: 7, userAnswer: 'B,,A' }, false],
  [
    'an entry line without an amount',
    { type: 8, userAnswer: [line(0, '1001', '100'), line(1, '6001', '')] },
    false,
  ],
  [
    'two parts, one without an answer',
    {
      type: 5,
      list: [
        { id: 'a', type: 1, userAnswer: 'A' },
        { id: 'b', type: 1 },
      ],
    },
    false,
  ],
])('whether every part has an answer: %s', (_name, question, expected) => {
  expect(isFilled({ id: '1', type: 1, ...question })).toBe(expected)
})

const entry = { type: 8, answerOption: [line('0', '1001', '100'), line(1, '6001', '100')] }
/**
 * The same account twice on one side. An answer with 80 and 80 finds a match for both lines, but
 * 120 is then left over, so each line may be used only once.
 */
const costs = { type: 8, answerOption: [line(0, '6602', '120'), line(0, '6602', '80')] }

/**
 * Options A and C have the same text apart from a trailing space, so they can stand for each
 * other: `C,A,B` is right where the file says `A,C,B`. In `A,B,C`, the second place has B, whose
 * text differs.
 */
const pairs = {
  type: 7,
  answerOption: 'A,C,B',
  list2: ['资产类', '负债类', '资产类 '].map((content, at) => ({ letter: 'ABC'[at], content })),
}
const inCase = (...list: Partial<ExamQuestion>[]): Partial<ExamQuestion> => ({
  type: 5,
  list: list.map((part, at) => ({ id: String(at), type: 1, ...part })),
})

// The third column is the learner's answer. It is `undefined` for the cases, whose parts carry
// their own answers. In the case with ticks, the part has type 1, and only its `subType` 3 makes
// the order of the letters irrelevant.
test.each<[string, Partial<ExamQuestion>, UserAnswer | undefined, 'Y' | 'N']>([
  ['a letter', { type: 1, answerOption: 'B' }, 'B', 'Y'],
  ['no letter', { type: 1, answerOption: '' }, '', 'N'],
  ['ticks in any order and case', { type: '2', answerOption: 'A,C' }, 'c,a', 'Y'],
  ['ticks in mixed case', { type: 2, answerOption: 'A,C' }, 'a,C', 'Y'],
  ['a tick too many', { type: 2, answerOption: 'A,C' }, 'A,B,C', 'N'],
  ['items in the right order', { type: 6, answerOption: 'B,A,C' }, 'B,A,C', 'Y'],
  ['items in another order', { type: 6, answerOption: 'B,A,C' }, 'A,B,C', 'N'],
  ['wrong pairs', { type: 7, answerOption: 'B,A' }, 'A,B', 'N'],
  ['pairs with another option of the same text', pairs, 'C,A,B', 'Y'],
  ['pairs with an option of another text', pairs, 'A,B,C', 'N'],
  ['a letter with a space in the file', { type: 1, answerOption: 'B ' }, 'B', 'Y'],
  ['ticks with spaces and commas too many in the file', { type: 2, answerOption: 'A, C，' }, 'A,C', 'Y'],
  ['an order with full-width commas in the file', { type: 6, answerOption: 'B，A，C' }, 'B,A,C', 'Y'],
  ['blanks', blanks, typed('37', 'pH'), 'Y'],
  [
    'a blank whose right answer is a number',
    { type: 4, list: [{ letter: '1', answerOption: 37 }] },
    typed('37'),
    'Y',
  ],
  ['a blank with a space that the keyboard added', blanks, typed('37 ', 'pH'), 'Y'],
  ['blanks that were never shown', blanks, '', 'N'],
  [
    'an entry whose sides are numbers or text',
    entry,
    [line(0, '1001', '100'), line('1', '6001', '100')],
    'Y',
  ],
  ['an entry on the other side', entry, [line(1, '1001', '100')], 'N'],
  ['an entry on another account', entry, [line(0, '1002', '100')], 'N'],
  ['an entry without amount', entry, [line(0, '1001', '')], 'N'],
  ['an entry without lines', entry, [], 'N'],
  ['an entry with an account twice', costs, [line(0, '6602', '80'), line(0, '6602', '120')], 'Y'],
  ['an entry with the same line twice', costs, [line(0, '6602', '80'), line(0, '6602', '80')], 'N'],
  [
    'a case with ticks and pairs in another order than in its file',
    inCase({ subType: 3, answerOption: 'C,A,B', userAnswer: 'A,B,C' }, { ...pairs, userAnswer: 'C,A,B' }),
    undefined,
    'Y',
  ],
  [
    'a case with items in another order',
    inCase({ type: 6, answerOption: 'B,A', userAnswer: 'A,B' }),
    undefined,
    'N',
  ],
])('grades %s', (_what, question, userAnswer, isRight) => {
  const [record] = gradeExam([{ id: 'q', type: 1, score: 3, ...question, userAnswer }])
  expect(record).toMatchObject({ isRight, score: isRight === 'Y' ? 3 : 0 })
})

// The last two columns are the marks as an amount and in a blank. Amounts compare as numbers, so
// 120.00 equals 120, but commas must group thousands: 1,20 isn't 120. Blanks compare as text,
// where full-width characters and curly quotes count as plain ones. An extra space in the
// learner's text is forgiven, as in `mm Hg`, but not a missing one, as in `everyday`. The
// superscript in 10² must not turn into a plain 2.
test.each([
  ['120.00', '120', 'Y', 'N'],
  ['1,200.50', '1200.5', 'Y', 'N'],
  ['１，２００', '1200.00', 'Y', 'N'],
  ['１２０．５', '120.5', 'Y', 'Y'],
  ['ｐＨ', 'pH', 'Y', 'Y'],
  ['12', '120', 'N', 'N'],
  ['1,20', '120', 'N', 'N'],
  ['10²', '102', 'N', 'N'],
  ['everyday', 'every day', 'N', 'N'],
  [' ｅｖｅｒｙ　 day ', 'every day', 'Y', 'Y'],
  ['静脉 输液', '静脉输液', 'Y', 'Y'],
  ['5　ml', '5ml', 'Y', 'Y'],
  ['mm Hg', 'mmHg', 'Y', 'Y'],
  ['don’t say “no”', `don't say "no"`, 'Y', 'Y'],
  ["don't", 'don’t', 'Y', 'Y'],
])('%s for %s: %s as an amount, %s in a blank', (text, answerOption, asAmount, inBlank) => {
  const entry = {
    id: 'a',
    type: 8,
    answerOption: [line(0, '1001', answerOption)],
    userAnswer: [line(0, '1001', text)],
  }
  const blank = { id: 'b', type: 4, list: [{ letter: '1', answerOption }], userAnswer: typed(text) }
  // The record must keep the text as it was typed; any simplified form is for the comparison only.
  expect(gradeExam([entry, blank])).toMatchObject([
    { isRight: asAmount, userAnswer: [{ option: text }] },
    { isRight: inBlank, userAnswer: [{ userAnswer: text }] },
  ])
})

const comprehensive: ExamQuestion = {
  id: 'case',
  type: 5,
  list: [
    { id: 'a', type: 1, subType: 3, answerOption: 'A,C' },
    { id: 'b', ...blanks },
  ],
}

test('a comprehensive question is right if all its parts are, and each part keeps its own mark', () => {
  const answered = (first: string) => {
    const [question] = withScores([comprehensive], [{ type: '5', typeName: '综合题', preScore: '4' }])
    const [a, b] = question.list as ExamQuestion[]
    a.userAnswer = first
    b.userAnswer = typed('37', 'pH')
    return gradeExam([question])[0]
  }
  expect(answered('A,C')).toMatchObject({ isRight: 'Y', score: 4 })
  // The tick C is missing, so the whole question earns 0, but the blanks in the second part stay
  // right.
  const wrong = answered('A')
  expect(wrong).toMatchObject({ isRight: 'N', score: 0, userAnswer: [{ isRight: 'N' }, { isRight: 'Y' }] })

  // The answers come back as a list or as JSON.
  for (const userAnswer of [wrong.userAnswer, JSON.stringify(wrong.userAnswer)]) {
    const [reviewed] = withAnswers([comprehensive], [{ ...wrong, userAnswer } as typeof wrong])
    expect(reviewed.list).toMatchObject([{ userAnswer: 'A', isRight: 'N' }, { isRight: 'Y' }])
    // A collected question has its answer in its own record.
    const [collected] = asCollected([{ ...comprehensive, userAnswer: userAnswer as UserAnswer }])
    expect(collected.list).toEqual(reviewed.list)
  }
})

test('a stored answer that is null counts as empty', () => {
  const pairs = { id: 'pairs', type: 7 }
  const records = [{ id: 'pairs', userAnswer: null as unknown as UserAnswer }]
  const answered = withAnswers(
    [pairs, { id: 'case', type: 5, list: [pairs] }],
    [...records, { id: 'case', userAnswer: JSON.stringify(records) }],
  )
  expect(answered.map(isFilled)).toEqual([false, false])
})

const inOwnWords = { id: 'words', type: 9, subType: 9, answerOption: '了解心功能' }
const choice = { id: 'choice', type: 2, subType: 3, answerOption: 'A, C' }

// The app can't judge free text: the learner's words differ from `answerOption` and yet cost
// nothing. The other part decides the mark; if there is none, the mark is empty and the score 0. A
// missing text still makes the question wrong.
test.each<[string, ExamQuestion[], Mark]>([
  [
    'right if everything else is',
    [
      { ...inOwnWords, userAnswer: '看心脏好不好' },
      { ...choice, userAnswer: 'A,C' },
    ],
    'Y',
  ],
  [
    'wrong if something else is',
    [
      { ...inOwnWords, userAnswer: '看心脏好不好' },
      { ...choice, userAnswer: 'A' },
    ],
    'N',
  ],
  ['wrong without the text', [inOwnWords, { ...choice, userAnswer: 'A,C' }], 'N'],
  ['neither right nor wrong if there is nothing else', [{ ...inOwnWords, userAnswer: '看心脏好不好' }], ''],
])('a question with an answer in own words is %s', (_when, list, isRight) => {
  const [record] = gradeExam([{ id: 'case', type: 5, score: 4, list }])
  expect(record).toMatchObject({ isRight, score: isRight === 'Y' ? 4 : 0 })
})

test("questions that the app can't judge are left out of the totals", () => {
  const judged = [
    { id: 'a', type: 1, answerOption: 'B', userAnswer: 'B', score: 2 },
    { id: 'b', type: 1, answerOption: 'B', userAnswer: '', score: 2 },
  ]
  const unjudged = { id: 'case', type: 5, score: 4, list: [{ ...inOwnWords, userAnswer: '看心脏好不好' }] }
  // Question `a` earns 2 and `b` nothing; the case worth 4 doesn't count at all, not even in
  // `queNum`. `b` is part of `completeNum` although its answer is empty.
  expect(summedUp(gradeExam([...judged, unjudged]), 3)).toMatchObject({
    queNum: 2,
    completeNum: 2,
    rightNum: 1,
    score: 2,
  })
})

test('scores come from the table of types, and are 1 if it has no number', () => {
  const types = [
    { type: 1, typeName: '', preScore: '2' },
    { type: '2', typeName: '', preScore: '两分' },
    { type: '3', typeName: '' },
    { type: '4', typeName: '', preScore: 0 },
  ]
  // Type 1 finds 2 points. Type 2 has a text that is no number, type 3 no score and type 6 no row,
  // so each is worth 1. Type 4 keeps its 0, which a plain check for a falsy value would turn into
  // 1.
  const scored = withScores(
    ['1', 2, 3, 4, 6].map((type) => ({ id: String(type), type, userAnswer: 'A' })),
    types,
  )
  expect(scored.map(({ score }) => score)).toEqual([2, 1, 1, 0, 1])
  expect(scored.every(({ userAnswer }) => userAnswer === '')).toBe(true)
})

describe('an exam that was started', () => {
  const asLearner = (id: string) => ($store.user.userInfo = { id })
  const fresh = () =>
    withScores([comprehensive, { id: 'q', type: 1, content: '……' }, { id: 'b', ...blanks }], [])
  const partsIn = ([first]: ExamQuestion[]) => first.list as ExamQuestion[]

  test('continues where its learner stopped, separately for each learner', () => {
    asLearner('lin')
    const begun = fresh()
    begun[1].userAnswer = 'B'
    partsIn(begun)[0].userAnswer = 'A'
    // Both belong to `lin`, who is signed in now, and have to stay with that learner after
    // somebody else has signed in.
    const [weekly, monthly] = [examProgress('weekly'), examProgress('monthly')]
    monthly.save(7, [])

    // Another learner signs in, which closes the exam, and opens it as well.
    endSession()
    asLearner('chen')
    // Saving through the old object while `chen` is signed in must store the answers for `lin`, so
    // `chen` finds nothing on the next line.
    weekly.save(42, begun)
    expect(examProgress('weekly').restore(begun)).toBeUndefined()
    examProgress('weekly').save(3, fresh())

    asLearner('lin')
    // The new question shifts the others by one place, so the answers have to be found by id: B
    // goes to `q`, now in the third place.
    const restored = examProgress('weekly').restore([...withScores([{ id: 'new', type: 1 }], []), ...fresh()])
    expect(restored).toMatchObject({
      time: 42,
      questions: [
        { userAnswer: '' },
        { list: [{ userAnswer: 'A' }, {}] },
        { userAnswer: 'B', content: '……' },
        {},
      ],
    })

    // Ends only this learner's weekly exam: the monthly one keeps its 7 and `chen` the 3.
    weekly.end()
    expect(weekly.restore(begun)).toBeUndefined()
    expect(monthly.restore([])?.time).toBe(7)
    asLearner('chen')
    expect(examProgress('weekly').restore(begun)?.time).toBe(3)
  })

  test('keeps a separate answer for each copy of a question that it has twice', () => {
    asLearner('lin')
    // Both copies have the id `q`, so the id alone can't tell them apart; their order has to
    // decide which answer belongs to which.
    const twice = () => [1, 2].map(() => ({ id: 'q', type: 1, userAnswer: '' }))
    const begun = twice()
    begun[0].userAnswer = 'A'
    begun[1].userAnswer = 'C'
    const progress = examProgress('set')
    progress.save(5, begun)
    for (const left of [progress.restore(begun), examProgress('set').restore(twice())])
      expect(left?.questions).toMatchObject([{ userAnswer: 'A' }, { userAnswer: 'C' }])
    expect(withAnswers(twice(), gradeExam(begun))).toMatchObject([{ userAnswer: 'A' }, { userAnswer: 'C' }])
  })

  test('is deleted if the learner has not continued it for a month', () => {
    vi.useFakeTimers()
    asLearner('lin')
    examProgress('weekly').save(5, fresh())
    vi.setSystemTime(Date.now() + 20 * DAY)
    examProgress('monthly').save(5, fresh())
    // Now the weekly exam was last saved 40 days ago and the monthly one 20, so the limit must lie
    // between them.
    vi.setSystemTime(Date.now() + 20 * DAY)
    expect(examProgress('monthly').restore(fresh())).toBeDefined()
    expect(examProgress('weekly').restore(fresh())).toBeUndefined()
    vi.useRealTimers()
  })

  test("keeps the last answer, even if the phone's clock was set back before it", () => {
    vi.useFakeTimers()
    asLearner('lin')
    const [progress, questions] = [examProgress('weekly'), fresh()]
    questions[1].userAnswer = 'A'
    progress.save(5, questions)
    // The clock now reads a minute earlier than at the first save, so comparing times alone would
    // bring back A.
    vi.setSystemTime(Date.now() - 60_000)
    questions[1].userAnswer = 'B'
    progress.save(6, questions)
    vi.useRealTimers()
    for (const left of [progress.restore(questions), examProgress('weekly').restore(fresh())])
      expect(left?.questions[1]).toMatchObject({ userAnswer: 'B' })
  })

  test('may be open twice: each question keeps its newest answer, and showing a question answers nothing', () => {
    vi.useFakeTimers()
    asLearner('lin')
    const [one, other] = [1, 2].map(() => ({ progress: examProgress('weekly'), questions: fresh() }))
    const answer = ({ progress, questions }: typeof one, change: (questions: ExamQuestion[]) => void) => {
      vi.advanceTimersByTime(1000)
      change(questions)
      progress.save(5, questions)
    }
    answer(one, (questions) => (questions[1].userAnswer = 'A'))
    answer(one, (questions) => (questions[2].userAnswer = typed('37', 'pH')))
    answer(other, (questions) => (questions[1].userAnswer = 'C'))
    answer(other, (questions) => (partsIn(questions)[0].userAnswer = 'B'))
    // Showing the blanks without typing leaves such empty entries in the question; they must not
    // erase 37 and pH.
    answer(other, (questions) => (questions[2].userAnswer = typed(undefined, undefined)))
    // Saves the first copy again without a change, while its choice still has the older A. C,
    // given later in the other copy, must survive.
    answer(one, () => {})
    vi.useRealTimers()

    for (const { progress, questions } of [one, other])
      expect(progress.restore(questions)?.questions).toMatchObject([
        { list: [{ userAnswer: 'B' }, {}] },
        { userAnswer: 'C' },
        { userAnswer: typed('37', 'pH') },
      ])
  })
})

test('a URL is decoded only if it was encoded', async () => {
  vi.mocked(request).mockResolvedValue({ statusCode: 200, data: { list: [] }, header: {} })
  await getExamContentByOs('https://oss.host/a%2Bb.o')
  // Decoding once turns `%252B` into `%2B`, so both calls must ask for the same address. Decoding
  // the first one too would turn its `%2B` into a plus sign, which names another file.
  await getExamContentByOs('https%3A%2F%2Foss.host%2Fa%252Bb.o')
  expect(vi.mocked(request).mock.calls.map(([{ url }]) => url)).toEqual(
    Array(2).fill('https://oss.host/a%2Bb.o'),
  )
})
