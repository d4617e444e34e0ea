/** Exercises on the school's website. Each question shows at once whether the answer was right, and why. */
import type { ExamQuestion } from '../../../src/kernel_module/exam/records'
import { kept } from '../../lib/state'
import type { School } from '../../school/school'

export interface Chapter {
  name: string
  /** each with a single right option */
  questions: ExamQuestion[]
}

/** The days on which each learner has done the daily test. */
const daysDone = kept((_school: School) => new Set<string>())
const keyOf = (learner: string, day: string) => `${learner} ${day}`

export const hasPractised = (school: School, learner: string, day: string) =>
  daysDone(school).has(keyOf(learner, day))
export const notePractice = (school: School, learner: string, day: string) =>
  void daysDone(school).add(keyOf(learner, day))

const optionOf = ({ letter, content }: { letter: string; content?: string }) =>
  `<button type="button" value="${letter}">${letter === 'T' || letter === 'F' ? '' : `${letter}. `}${content}</button>`

const questionOf = (question: ExamQuestion, at: number) => `
  <article data-answer="${question.answerOption}">
    ${question.content?.replace('<p>', `<p>${at + 1}. `)}
    ${(question.list as { letter: string; content?: string }[]).map(optionOf).join('')}
    <div class="why" hidden>${question.analysis}</div>
  </article>`

const chapterOf = ({ name, questions }: Chapter, at: number) => `
  <details ${at ? '' : 'open'}>
    <summary>${name}</summary>
    ${questions.map(questionOf).join('')}
  </details>`

/**
 * `told`: the address to call after the last question. The page stays hidden until its script has loaded, or early taps
 * would be lost.
 */
export const practicePage = (title: string, chapters: Chapter[], told = '') => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width, initial-scale=1" />
<title>${title}</title>
<link rel="stylesheet" href="/h5/site/site.css" />
<link rel="stylesheet" href="/h5/site/practice.css" />
<script type="module" blocking="render" src="/h5/site/practice.js"></script>
<main data-told="${told}">${chapters.map(chapterOf).join('')}</main>
<p class="result" role="status"></p>
</html>`

const dailyTopics: Record<string, string> = { 公务员: '资料分析' }
/** The topic of the ten daily questions, by field of study. */
export const dailyTopicIn = (board: string) => dailyTopics[board] ?? '生命体征'
