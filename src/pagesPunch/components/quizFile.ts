import type { PunchQuestionFile } from '@/kernel_module/api/paths'
import { fetchDocument } from '@/kernel_module/exam/documents'
import { kindOfPart, partsOf, type BlankAnswer, type ExamQuestion } from '@/kernel_module/exam/records'

/** In a quiz file, `userAnswer` is the correct answer. Moves it to the field that exams use. */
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

/** Loads the questions of a day, without answers. */
export async function fetchQuiz(address: string) {
  const { list, ...file } = await fetchDocument<PunchQuestionFile>(address)
  if (!list) throw new Error('a quiz without questions')
  return { ...file, list: list.map(toExamQuestion) as typeof list }
}
