/** Makes exam papers from facts. */
import type { ExamDocument, ExamQuestion, QuestionTypeEntry } from '../../../src/kernel_module/exam/records'
import { hash } from '../../lib/hash'
import { civil, type Fact, nursing, teaching } from './facts'
import { entries, filling, matching, multiple, type QuestionSeed, sorting, wholeCase } from './special'

const GAP = '＿＿'
const TRUTH = [
  { letter: 'T', content: '正确' },
  { letter: 'F', content: '错误' },
]

const typeNames = ['单选题', '多选题', '判断题', '填空题', '综合题', '排序题', '配对题', '分录题']

/** A multiple-choice question with the right option at a varying position. */
function choice([sentence, right, wrong, why]: Fact): QuestionSeed {
  const at = hash(sentence, 4)
  const options = [...wrong.slice(0, at), right, ...wrong.slice(at)]
  return {
    type: '1',
    content: `<p>${sentence.replace(GAP, '（　）')}。</p>`,
    list: options.map((content, place) => ({ letter: 'ABCD'[place], content })),
    answerOption: 'ABCD'[at],
    analysis: `<p>${why}</p>`,
  }
}

function statement([sentence, right, wrong, why]: Fact): QuestionSeed {
  const isTrue = hash(right, 2) === 0
  return {
    type: '3',
    content: `<p>${sentence.replace(GAP, isTrue ? right : wrong[hash(sentence, 3)])}。</p>`,
    list: TRUTH,
    answerOption: isTrue ? 'T' : 'F',
    analysis: `<p>${why}</p>`,
  }
}

/** Four statements, of which one is right. */
function whichIsRight(fact: Fact, place: number, all: readonly Fact[]): QuestionSeed {
  const others = [1, 2, 3].map((further) => all[(place + further * 7) % all.length])
  const said = others.map(([sentence, , wrong]) => sentence.replace(GAP, wrong[0]))
  const [sentence, right, , why] = fact
  return choice([`下列说法正确的是${GAP}`, sentence.replace(GAP, right), [said[0], said[1], said[2]], why])
}

const facts: Record<string, readonly Fact[]> = { 公务员: civil, 事业单位: civil, 教师资格: teaching }
/** Fields of study without facts of their own use nursing. */
const factsOf = (board = '') => facts[board] ?? nursing

/** Shuffles a list. The order depends only on `by`. */
const shuffled = <T>(list: readonly T[], by: string) =>
  list
    .map((one, at) => ({ one, rank: hash(`${by} ${at}`, 100_000) }))
    .sort((a, b) => a.rank - b.rank)
    .map(({ one }) => one)

/** How many pairs of characters of the topic occur in a fact. */
function kinship([sentence, right, , why]: Fact, topic: string): number {
  const text = sentence + right + why
  return Array.from(topic.slice(1)).filter((sign, at) => text.includes(topic[at] + sign)).length
}

export interface Paper {
  questions: ExamQuestion[]
  types: QuestionTypeEntry[]
}

function paper(
  seeds: QuestionSeed[],
  { preScore = 1, without = '' }: { preScore?: string | number; without?: string } = {},
): Paper {
  const questions = seeds
    .map((seed, at) => ({ ...seed, id: String(at + 1) }))
    .sort((a, b) => Number(a.type) - Number(b.type))
  const types = typeNames
    .map((typeName, at) => ({ type: String(at + 1), typeName, preScore }))
    .filter(({ type }) => type !== without && questions.some((question) => question.type === type))
  return { questions, types }
}

/** Ten questions, mostly multiple choice. For a lesson, those about its topic come first. */
export function shortPaper(
  about: string,
  { board, topic = '', isOneTap }: { board?: string; topic?: string; isOneTap?: boolean } = {},
): Paper {
  const known = shuffled(factsOf(board), about).sort((a, b) => kinship(b, topic) - kinship(a, topic))
  const more = isOneTap || (board && facts[board]) ? [] : [...multiple, ...sorting, ...matching, ...filling]
  const others = shuffled(more, about).slice(0, 3)
  return paper([
    ...known.slice(0, 7).map(choice),
    ...known.slice(7, 10 - others.length).map(statement),
    ...others,
  ])
}

/** Five true-or-false questions for a test of one minute. */
export const quickPaper = (about: string) => paper(shuffled(nursing, about).slice(0, 5).map(statement))

/** A quiz for a live lesson, with two minutes to answer. */
export const livePaper = (about: string) => {
  const [first, second] = shuffled(nursing, about)
  return paper([choice(first), shuffled(multiple, about)[0], statement(second)])
}

/** All question types. Tests what the gateway may send: scores as text, and a type that is missing in the table. */
export const fullPaper = () =>
  paper(
    [
      choice(nursing[0]),
      multiple[0],
      statement(nursing[3]),
      filling[0],
      wholeCase,
      sorting[0],
      matching[0],
      entries[0],
    ],
    {
      preScore: '2',
      without: '7',
    },
  )

/** A hundred questions, as many as in the real exam. */
export const longPaper = () =>
  paper(
    [
      ...nursing.map(choice),
      ...nursing.map(statement),
      ...multiple,
      ...sorting,
      ...matching,
      ...filling,
      ...nursing.map(whichIsRight),
    ].slice(0, 100),
  )

export const documentOf = (
  { questions, types }: Paper,
  fields: Pick<ExamDocument, 'id' | 'type' | 'knowId' | 'knowName' | 'testTime'>,
): ExamDocument => ({ ...fields, quesNum: questions.length, quesTypeList: types, list: questions })

/** Short key points about a lesson's topic. */
export const pointsAbout = (topic: string): string[] =>
  nursing.filter((fact) => kinship(fact, topic) > 0).map(([sentence]) => sentence.split(/[是为，＿]/)[0])
