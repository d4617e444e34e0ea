/*
 * Checks that fetchQuiz moves the correct answers of a quiz file out of userAnswer, the field for
 * the learner's own answers. The mocked fetchDocument supplies the file.
 */
import { expect, test, vi } from 'vitest'
import { fetchDocument } from '@/kernel_module/exam/documents'
import { fetchQuiz } from './quizFile'

vi.mock('@/kernel_module/exam/documents')

test("a quiz file's correct answers never show as the learner's own", async () => {
  const entry = [{ jd: '0', type: '10', subType: '1001', option: '120' }]
  // One question for each path: a plain answer, blanks that become a list, parts handled one by
  // one, an array moved whole, and a question without userAnswer that stays as it is.
  const list = [
    { id: 'choice', type: 1, userAnswer: 'B' },
    { id: 'blanks', type: 4, userAnswer: [{ letter: '1', userAnswer: '30' }] },
    { id: 'case', type: 5, list: [{ id: 'part', type: 1, subType: 5, userAnswer: 'C' }] },
    { id: 'entry', type: 8, userAnswer: entry },
    { id: 'as in an exam', type: 6, answerOption: 'B,A' },
  ]
  vi.mocked(fetchDocument).mockResolvedValue({ list })
  expect((await fetchQuiz('')).list).toEqual([
    { id: 'choice', type: 1, answerOption: 'B' },
    { id: 'blanks', type: 4, list: [{ letter: '1', answerOption: '30' }] },
    { id: 'case', type: 5, list: [{ id: 'part', type: 1, subType: 5, answerOption: 'C' }] },
    { id: 'entry', type: 8, answerOption: entry },
    { id: 'as in an exam', type: 6, answerOption: 'B,A' },
  ])
})
