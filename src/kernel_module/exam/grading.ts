import {
  itemsOf,
  kindOf,
  kindOfPart,
  partsOf,
  type AnswerRecord,
  type BlankAnswer,
  type EntryLine,
  type ExamQuestion,
  type QuestionKind,
} from './records'

const lettersOf = (answer: unknown) => (typeof answer === 'string' ? answer.toUpperCase().split(',') : [])

const isSameOrder = ({ answerOption, userAnswer }: ExamQuestion) =>
  !!userAnswer && lettersOf(userAnswer).join() === lettersOf(answerOption).join()

const isSameChoice = ({ answerOption, userAnswer }: ExamQuestion) =>
  !!userAnswer && lettersOf(userAnswer).sort().join() === lettersOf(answerOption).sort().join()

function areBlanksRight(question: ExamQuestion): boolean {
  const typed = Array.isArray(question.userAnswer) ? (question.userAnswer as BlankAnswer[]) : []
  return itemsOf(question).every(
    ({ answerOption }, at) => (typed[at]?.userAnswer ?? '') === String(answerOption ?? ''),
  )
}

const accountOf = ({ jd, subType }: EntryLine) => `${jd}_${subType}`

/** Each line must be correct, with its amount. Missing lines are ignored. */
function isEntryRight({ answerOption, userAnswer }: ExamQuestion): boolean {
  const lines = Array.isArray(userAnswer) ? (userAnswer as EntryLine[]) : []
  const rightLines = Array.isArray(answerOption) ? answerOption : []
  const amounts = new Map(rightLines.map((line) => [accountOf(line), String(line.option ?? '')]))
  return (
    lines.length > 0 && lines.every((line) => !!line.option && amounts.get(accountOf(line)) === line.option)
  )
}

const checks: Partial<Record<QuestionKind, (question: ExamQuestion) => boolean>> = {
  radio: isSameChoice,
  checkbox: isSameChoice,
  completion: areBlanksRight,
  sort: isSameOrder,
  match: isSameOrder,
  fenlu: isEntryRight,
}

/** For parts, letters must match exactly, including case and order. */
function isPartRight(part: ExamQuestion): boolean {
  const kind = kindOfPart(part)
  if (kind === 'completion' || kind === 'fenlu') return checks[kind]!(part)
  return part.answerOption === (part.userAnswer ?? '')
}

const toRecord = (
  { id, type, userAnswer = '' }: ExamQuestion,
  isRight: boolean,
  score = 1,
): AnswerRecord => ({
  id,
  type,
  userAnswer,
  isRight: isRight ? 'Y' : 'N',
  score: isRight ? score : 0,
})

function gradeParts(question: ExamQuestion): AnswerRecord {
  const records = partsOf(question).map((part) => toRecord(part, isPartRight(part)))
  const isRight = records.every((record) => record.isRight === 'Y')
  return { ...toRecord(question, isRight, question.score), userAnswer: records }
}

/** The fields to submit for a lesson's paper: the records and their totals. */
export const summedUp = (records: AnswerRecord[]) => ({
  list: JSON.stringify(records),
  appCorrect: 'Y',
  rightNum: records.filter(({ isRight }) => isRight === 'Y').length,
  completeNum: records.length,
  score: records.reduce((sum, { score }) => sum + score, 0),
})

/** The records to submit, one for each question, answered or not. */
export const gradeExam = (questions: ExamQuestion[]): AnswerRecord[] =>
  questions.map((question) => {
    const kind = kindOf(question)
    if (kind === 'parts') return gradeParts(question)
    return toRecord(question, !!kind && !!checks[kind]?.(question), question.score)
  })

/** Converts the records of a question's parts to JSON, as the gateway expects. */
export const withPartsAsText = (record: AnswerRecord) =>
  kindOf(record) === 'parts' ? { ...record, userAnswer: JSON.stringify(record.userAnswer) } : record
