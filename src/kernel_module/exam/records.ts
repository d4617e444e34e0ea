/** The format of exam files. Codes are numbers or texts. */
export type Code = number | string

/** An option, a blank, or an item to sort or match. */
export interface ExamItem {
  letter: string
  content?: string
  /** for blanks: the right text, sometimes as a number */
  answerOption?: Code
}

export interface BlankAnswer {
  letter: string
  userAnswer?: string
}

/** A line of an accounting entry, with the names and positions of its class and account in the table of accounts. */
export interface EntryLine {
  /** 0: debit, 1: credit */
  jd: Code
  /** code of the account class, and of the account within it */
  type: string
  subType: string
  /** the amount as typed */
  option: string
  parentCode?: string
  parentName?: string
  subCode?: string
  subName?: string
  index?: number
  subIndex?: number
}

/** Letters separated by commas, a text for each blank, or the lines of an entry. '' means not answered. */
export type UserAnswer = string | BlankAnswer[] | EntryLine[]

/** '' for answers in the learner's own words, which the app can't judge */
export type Mark = 'Y' | 'N' | ''

export interface ExamQuestion {
  id: string
  type: Code
  /** the type of a part of a comprehensive question */
  subType?: Code
  content?: string
  /** Options, blanks or items; for a comprehensive question, its parts. */
  list?: ExamItem[] | ExamQuestion[]
  /** the items to match with those in `list` */
  list2?: ExamItem[]
  answerOption?: string | EntryLine[]
  analysis?: string
  userAnswer?: UserAnswer
  /** set once the exam was handed in */
  isRight?: Mark
  score?: number
}

export interface QuestionTypeEntry {
  type: Code
  typeName: string
  preScore?: Code
}

export interface ExamDocument {
  id?: string
  type?: Code
  knowId?: string
  knowName?: string
  quesNum?: number
  /** in minutes; 0 or missing: no limit */
  testTime?: Code
  quesTypeList?: QuestionTypeEntry[]
  list?: ExamQuestion[]
}

/** The answer to one question, and whether it is right. */
export interface AnswerRecord {
  id: string
  type: Code
  /** for a comprehensive question: the records of its parts, as a list or as JSON */
  userAnswer: UserAnswer | AnswerRecord[]
  isRight: Mark
  score: number
}

export interface AnswerDocument {
  /** the answer records as JSON */
  list?: string
}

const questionTypes: readonly QuestionTypeEntry[] = [
  '单选题',
  '多选题',
  '判断题',
  '填空题',
  '综合题',
  '排序题',
  '配对题',
  '分录题',
].map((typeName, at) => ({ type: String(at + 1), typeName }))

/** The types of parts, by `subType`. */
export const subQuestionType: Readonly<Record<string, string>> = {
  1: '分录题',
  2: '填空题',
  3: '不定项选择题',
  4: '判断题',
  5: '单选题',
  6: '排序题',
  7: '配对题',
  8: '下拉题',
  9: '简答题',
}

/** How a question is answered. */
export type QuestionKind = 'radio' | 'checkbox' | 'completion' | 'parts' | 'sort' | 'match' | 'fenlu' | 'text'

const kinds: Record<string, QuestionKind> = {
  1: 'radio',
  2: 'checkbox',
  3: 'radio',
  4: 'completion',
  5: 'parts',
  6: 'sort',
  7: 'match',
  8: 'fenlu',
}
const partKinds: Record<string, QuestionKind> = {
  1: 'fenlu',
  2: 'completion',
  3: 'checkbox',
  4: 'radio',
  5: 'radio',
  6: 'sort',
  7: 'match',
  8: 'radio',
  9: 'text',
}

export const kindOf = ({ type }: Pick<ExamQuestion, 'type'>): QuestionKind | undefined => kinds[type]

/** For blanks and entries, a part's `type` counts. All others use `subType`, if they have one. */
export const kindOfPart = ({ type, subType = '' }: ExamQuestion): QuestionKind | undefined =>
  ['4', '8'].includes(String(type)) ? kinds[type] : (partKinds[subType] ?? kinds[type])

export const itemsOf = ({ list }: ExamQuestion) => (list ?? []) as ExamItem[]

export const partsOf = (question: ExamQuestion) =>
  kindOf(question) === 'parts' ? ((question.list ?? []) as ExamQuestion[]) : []

/**
 * The record of each question. An exam can have the same question twice: then the first one gets the first record with its
 * id.
 */
export function recordsFor<Found extends { id: string }>(
  questions: readonly { id: string }[],
  records: readonly Found[],
): (Found | undefined)[] {
  const left = [...records]
  return questions.map(({ id }) => {
    const at = left.findIndex((record) => String(record.id) === String(id))
    return at < 0 ? undefined : left.splice(at, 1)[0]
  })
}

/** Splits an answer that consists of letters. Exam files also have spaces and full-width commas in them. */
export const lettersIn = (answer: unknown): string[] =>
  typeof answer === 'string' && answer ? answer.split(/[,，]/).map((letter) => letter.trim()) : []

/** The same for comparisons, because exam files also have small letters and surplus commas. */
export const capitalsIn = (answer: unknown): string[] =>
  lettersIn(answer)
    .filter(Boolean)
    .map((letter) => letter.toUpperCase())

export const hasLetter = (answer: unknown, letter: string): boolean =>
  capitalsIn(answer).includes(capitalsIn(letter)[0])

/** Blanks and entries count as answered once they have been shown, because they have lines then. */
export const isAnswered = ({ userAnswer }: ExamQuestion): boolean => Array.isArray(userAnswer) || !!userAnswer

/** The text in a blank, or the amount in a line of an entry. */
export const typedIn = (line: BlankAnswer | EntryLine) => ('option' in line ? line.option : line.userAnswer)

/** True if all parts, blanks, lines and pairs have an answer. */
export function isFilled(question: ExamQuestion): boolean {
  const { userAnswer = '' } = question
  const parts = partsOf(question)
  if (parts.length) return parts.every(isFilled)
  if (kindOf(question) === 'match') return !userAnswer.toString().split(',').includes('')
  if (!Array.isArray(userAnswer)) return !!userAnswer
  return userAnswer.every(typedIn)
}

/** The question types in an exam with their names. A type missing in the exam's file gets its default name. */
export function typesOf(
  questions: readonly ExamQuestion[],
  known: readonly QuestionTypeEntry[] = [],
): QuestionTypeEntry[] {
  const has = (list: readonly { type: Code }[], type: Code) =>
    list.some((one) => String(one.type) === String(type))
  return [...known, ...questionTypes.filter(({ type }) => !has(known, type))].filter(({ type }) =>
    has(questions, type),
  )
}

/** The name of a question's type in an exam, or its default name. */
export const typeNameOf = (
  question?: Pick<ExamQuestion, 'type'>,
  types: readonly QuestionTypeEntry[] = questionTypes,
): string => types.find(({ type }) => String(type) === String(question?.type))?.typeName ?? ''
