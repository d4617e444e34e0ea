/** The given and the right answer as text. Only choice questions show the options that their letters refer to. */
import {
  hasLetter,
  itemsOf,
  kindOf,
  kindOfPart,
  lettersIn,
  partsOf,
  typedIn,
  type BlankAnswer,
  type EntryLine,
  type ExamItem,
  type ExamQuestion,
  type QuestionKind,
  type UserAnswer,
} from '@/kernel_module/exam/records'
import { FIRST_ACCOUNT, loadAccounts, namesOf, sideOf } from './accounts'
import { judgementOf } from './answer'

const isEntry = (answer: unknown): answer is EntryLine[] => Array.isArray(answer) && 'jd' in (answer[0] ?? {})

const linesOf = ({ userAnswer, answerOption }: ExamQuestion) =>
  [userAnswer, answerOption].filter(isEntry).flat()

/** Lines of accounting entries contain only the accounts' codes; this adds the names. */
export async function withAccountNames(questions: ExamQuestion[]): Promise<ExamQuestion[]> {
  const lines = questions.flatMap((question) => [question, ...partsOf(question)]).flatMap(linesOf)
  const accounts = lines.length ? await loadAccounts().catch(() => []) : []
  for (const line of lines) Object.assign(line, namesOf(line, accounts))
  return questions
}

function entryText(line: EntryLine): string {
  const { subCode, subType, subName = '', option } = line
  return `${sideOf(line)}：${subCode ?? subType}${subName} ${option}`
}

const lineText = (line: BlankAnswer | EntryLine) =>
  'jd' in line ? entryText(line) : line.userAnswer || '未作答'

/** Blanks and entries have lines once they have been shown, even without an answer. */
const isGiven = (line: BlankAnswer | EntryLine) =>
  typedIn(line) || ('jd' in line && line.subType !== FIRST_ACCOUNT.subType)

const contentOf = (items: readonly ExamItem[], letter: string) =>
  items.find((item) => hasLetter(letter, item.letter))?.content ?? letter

type Wording = (letters: string[], question: ExamQuestion) => string

const wordings: Partial<Record<QuestionKind, Wording>> = {
  sort: (letters, question) => letters.map((letter) => contentOf(itemsOf(question), letter)).join(' → '),
  match: (letters, question) =>
    itemsOf(question)
      .map(({ content }, at) => `${content} — ${contentOf(question.list2 ?? [], letters[at])}`)
      .join('\n'),
}
const inWords: Wording = (letters, question) =>
  letters.map((letter) => contentOf(itemsOf(question), letter)).join('、')

function wordsOf(question: ExamQuestion, answer: UserAnswer = '', isPart = false): string {
  if (Array.isArray(answer)) return answer.some(isGiven) ? answer.map(lineText).join('\n') : ''
  if (!answer) return ''
  const kind = isPart ? kindOfPart(question) : kindOf(question)
  const wording = (kind && wordings[kind]) ?? (isPart && kind !== 'text' ? inWords : undefined)
  if (wording) return wording(lettersIn(answer), question)
  return isPart ? answer : judgementOf(question, answer)
}

/** The texts of a question's parts, numbered. */
const ofParts = (question: ExamQuestion, textOf: (part: ExamQuestion) => string) =>
  partsOf(question)
    .map((part, at) => `(${at + 1}) ${textOf(part).replaceAll('\n', '；') || '未作答'}`)
    .join('\n')

function rightAnswer(question: ExamQuestion, isPart = false): string {
  const blanks = itemsOf(question).filter(({ answerOption }) => answerOption !== undefined)
  const kind = isPart ? kindOfPart(question) : kindOf(question)
  if (kind === 'completion' && blanks.length) return blanks.map(({ answerOption }) => answerOption).join('\n')
  // Other words can be right, too.
  if (kind === 'text') return `参考：${question.answerOption ?? ''}`
  return wordsOf(question, question.answerOption, isPart)
}

/** A question with several parts may have an explanation for each part instead of one for all. */
export const analysisOf = (question: ExamQuestion): string =>
  question.analysis ||
  partsOf(question)
    .map(({ analysis = '' }, at) => `<div>${analysis.replace(/^(<p[^>]*>)?/, `$1(${at + 1}) `)}</div>`)
    .join('')

/** Empty if the question wasn't answered. */
export const answerText = (question: ExamQuestion): string =>
  partsOf(question).length
    ? ofParts(question, (part) => wordsOf(part, part.userAnswer, true))
    : wordsOf(question, question.userAnswer)

export const rightText = (question: ExamQuestion): string =>
  partsOf(question).length ? ofParts(question, (part) => rightAnswer(part, true)) : rightAnswer(question)
