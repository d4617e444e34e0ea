import type { PunchQuestionFile } from '../../../src/kernel_module/api/paths'
import type { ExamQuestion } from '../../../src/kernel_module/exam/records'
import { kept } from '../../lib/state'
import { fullPaper, type Paper, shortPaper } from '../../school/exams/papers'
import type { Task } from './themes'

const CHOICES = ['1', '2', '3']
const COUNT = 5
const SCORE = 20

/** In these documents, `userAnswer` is the right answer. Elsewhere it is the learner's. */
const withKey = (question: ExamQuestion): ExamQuestion => ({
  ...question,
  userAnswer: question.answerOption,
  score: SCORE,
})

/** Five multiple-choice questions. The eighth day of nursing themes has one question of each type. */
function paperOf({ id, name, theme, day }: Task): Paper {
  const { board } = theme
  if (board === '护士资格' && theme.tasks[7]?.day === day) return fullPaper()
  const { questions, types } = shortPaper(id, { topic: name, board })
  return { questions: questions.filter(({ type }) => CHOICES.includes(String(type))).slice(0, COUNT), types }
}

export const quizOf = kept((task: Task): Paper => {
  const { questions, types } = paperOf(task)
  return { questions: questions.map(withKey), types }
})

export function questionFile(task: Task): PunchQuestionFile {
  const { questions: list, types } = quizOf(task)
  const quesTypeList = types.filter(({ type }) => list.some((question) => question.type === type))
  return { quesNum: list.length, quesTypeList, list }
}
