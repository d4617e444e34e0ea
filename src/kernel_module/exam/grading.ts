import {
  capitalsIn,
  isFilled,
  itemsOf,
  kindOf,
  kindOfPart,
  partsOf,
  type AnswerRecord,
  type BlankAnswer,
  type EntryLine,
  type ExamQuestion,
  type Mark,
  type QuestionKind,
} from './records'

/**
 * Keyboards type full-width characters and curly quotes, and add a space after a suggested word. Exam files have all of
 * these, too.
 */
const plain = (text: unknown) =>
  String(text ?? '')
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[‘’]/g, "'")
    .replace(/[“”]/g, '"')
    .replace(/\s+/g, ' ')
    // Only a space before a small letter separates words: "every day" isn't "everyday", but "mm Hg" is "mmHg".
    .replace(/([A-Za-z] )(?=[a-z])| /g, '$1')

const AMOUNT = /^-?(\d+|\d{1,3}(,\d{3})+)(\.\d+)?$/

/** The same for 1200, 1,200 and 1200.00. Blanks compare as texts: there, 10.1 and 10.10 may be dates. */
function amountOf({ option }: EntryLine): string {
  const text = plain(option)
  return AMOUNT.test(text) ? String(Number(text.replaceAll(',', ''))) : text
}

const isSameOrder = ({ answerOption, userAnswer }: ExamQuestion) =>
  !!userAnswer && capitalsIn(userAnswer).join() === capitalsIn(answerOption).join()

const isSameChoice = ({ answerOption, userAnswer }: ExamQuestion) =>
  !!userAnswer && capitalsIn(userAnswer).sort().join() === capitalsIn(answerOption).sort().join()

/** Options on the right can have the same text. Then either is right. */
function areSamePairs({ list2, answerOption, userAnswer }: ExamQuestion): boolean {
  // Without an answer, don't read the options: they may be invalid, and the rest of the exam has to arrive.
  if (!userAnswer) return false
  const texts = new Map(list2?.map(({ letter, content }) => [capitalsIn(letter).join(), plain(content)]))
  const textsOf = (answer: unknown) => capitalsIn(answer).map((letter) => texts.get(letter) || letter)
  return textsOf(userAnswer).join('\n') === textsOf(answerOption).join('\n')
}

function areBlanksRight(question: ExamQuestion): boolean {
  const typed = Array.isArray(question.userAnswer) ? (question.userAnswer as BlankAnswer[]) : []
  return itemsOf(question).every(
    ({ answerOption }, at) => plain(typed[at]?.userAnswer) === plain(answerOption),
  )
}

const entryOf = (line: EntryLine) => `${line.jd}_${line.subType}_${amountOf(line)}`

/** Each line must be one of the right ones, which can have the same account twice. Missing lines are ignored. */
function isEntryRight({ answerOption, userAnswer }: ExamQuestion): boolean {
  const lines = Array.isArray(userAnswer) ? (userAnswer as EntryLine[]) : []
  const left = Array.isArray(answerOption) ? answerOption.map(entryOf) : []
  function isLineRight(line: EntryLine) {
    const at = left.indexOf(entryOf(line))
    if (at >= 0) left.splice(at, 1)
    return !!line.option && at >= 0
  }
  return lines.length > 0 && lines.every(isLineRight)
}

const checks: Partial<Record<QuestionKind, (question: ExamQuestion) => boolean>> = {
  radio: isSameChoice,
  checkbox: isSameChoice,
  completion: areBlanksRight,
  sort: isSameOrder,
  match: areSamePairs,
  fenlu: isEntryRight,
}

const markFor = (isRight: boolean): Mark => (isRight ? 'Y' : 'N')

function markOfPart(part: ExamQuestion): Mark {
  const kind = kindOfPart(part)
  if (kind === 'text' && isFilled(part)) return ''
  const isPartRight = (kind && checks[kind]) ?? isSameOrder
  return markFor(isPartRight(part))
}

const toRecord = ({ id, type, userAnswer = '' }: ExamQuestion, isRight: Mark, score = 1): AnswerRecord => ({
  id,
  type,
  userAnswer,
  isRight,
  score: isRight === 'Y' ? score : 0,
})

const isJudged = ({ isRight }: AnswerRecord) => isRight !== ''

function gradeParts(question: ExamQuestion): AnswerRecord {
  const records = partsOf(question).map((part) => toRecord(part, markOfPart(part)))
  const judged = records.filter(isJudged)
  const isOpen = records.length > 0 && !judged.length
  const mark = isOpen ? '' : markFor(judged.every(({ isRight }) => isRight === 'Y'))
  return { ...toRecord(question, mark, question.score), userAnswer: records }
}

/**
 * The fields to submit for a lesson's paper: the records and their totals. Questions that the app can't judge don't count,
 * or they would lower the learner's rate.
 */
export function summedUp(records: AnswerRecord[], quesNum?: number) {
  const judged = records.filter(isJudged)
  return {
    list: JSON.stringify(records),
    appCorrect: 'Y',
    queNum: quesNum === undefined ? '' : quesNum - (records.length - judged.length),
    rightNum: judged.filter(({ isRight }) => isRight === 'Y').length,
    completeNum: judged.length,
    score: records.reduce((sum, { score }) => sum + score, 0),
  }
}

/** The records to submit, one for each question, answered or not. */
export const gradeExam = (questions: ExamQuestion[]): AnswerRecord[] =>
  questions.map((question) => {
    const kind = kindOf(question)
    if (kind === 'parts') return gradeParts(question)
    return toRecord(question, markFor(!!kind && !!checks[kind]?.(question)), question.score)
  })

/** Converts the records of a question's parts to JSON, as the gateway expects. */
export const withPartsAsText = (record: AnswerRecord) =>
  kindOf(record) === 'parts' ? { ...record, userAnswer: JSON.stringify(record.userAnswer) } : record
