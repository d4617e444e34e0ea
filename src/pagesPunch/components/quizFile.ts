import type { PunchQuestionFile } from '@/kernel_module/api/paths'
import { fetchDocument } from '@/kernel_module/exam/documents'
import { kindOfPart, partsOf, type BlankAnswer, type ExamQuestion } from '@/kernel_module/exam/records'

/** In a quiz file, `userAnswer` is the right answer. Moves it to where exams have theirs. */
function toExamQuestion({ userAnswer: key, ...question }: ExamQuestion): ExamQuestion {
  const parts = partsOf(question)
  if (parts.length) return { ...question, list: parts.map(toExamQuestion) }
  if (!key) return question
  if (kindOfPart(question) !== 'completion') {
    return { ...question, answerOption: key as ExamQuestion['answerOption'] }
  }
  const blanks = key as BlankAnswer[]
  return { ...question, list: blanks.map(({ letter, userAnswer }) => ({ letter, answerOption: userAnswer })) }
}

/** The questions of a day, not answered yet. */
export async function fetchQuiz(address: string) {
  const { list, ...file } = await fetchDocument<PunchQuestionFile>(address)
  if (!list) throw new Error('a quiz without questions')
  return { ...file, list: list.map(toExamQuestion) as typeof list }
}
