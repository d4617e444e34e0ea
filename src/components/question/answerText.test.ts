/*
 * Checks the wording of given and right answers with a table of cases, one for each kind of
 * question or special rule. Each case runs `answerText` and `rightText` on the same question. The
 * accounts are never loaded here, so a name such as 银行存款 appears only where the line itself
 * contains it.
 */
import { expect, test } from 'vitest'
import type { ExamQuestion } from '@/kernel_module/exam/records'
import { answerText, rightText } from './answerText'

/**
 * Letters go by position, so the second text gets B. There are six letters; a seventh item would
 * have none.
 */
const items = (...contents: string[]) => contents.map((content, at) => ({ letter: 'ABCDEF'[at], content }))

/**
 * Two rules are easy to break. An entry counts as answered if its account differs from the preset
 * 1001, even without an amount: 1002 with an empty `option` gives "贷：1002 ", while 1001 in part
 * (4) gives 未作答. And T or F becomes a word only with at most two options, so F among six stays F.
 * Types occur as numbers and as strings on purpose, as does `jd`.
 */
const cases: [kind: string, question: Partial<ExamQuestion>, answered: string, right: string][] = [
  ['the letters of a choice question', { type: 2, userAnswer: 'A,B', answerOption: 'A,C' }, 'A,B', 'A,C'],
  ['a true-or-false question in words', { type: 3, userAnswer: 'T', answerOption: 'F' }, '正确', '错误'],
  ['the same for a key in small letters', { type: 3, userAnswer: 'T', answerOption: 'f' }, '正确', '错误'],
  [
    'the letter F of a question with six options',
    { type: 1, list: items('1', '2', '3', '4', '5', '6'), userAnswer: 'F', answerOption: 'F' },
    'F',
    'F',
  ],
  ['an empty text without an answer', { type: '1', userAnswer: '', answerOption: 'B' }, '', 'B'],
  [
    'a line for each blank',
    {
      type: '4',
      list: [
        { letter: '1', answerOption: '120' },
        { letter: '2', answerOption: '30' },
      ],
      userAnswer: [{ letter: '1' }, { letter: '2', userAnswer: '30' }],
    },
    '未作答\n30',
    '120\n30',
  ],
  [
    'the sorted items with their texts',
    { type: '6', list: items('诊断', '评估'), userAnswer: 'A,B', answerOption: 'B,A' },
    '诊断 → 评估',
    '评估 → 诊断',
  ],
  [
    'the texts for a key in small letters',
    { type: '6', list: items('诊断', '评估'), userAnswer: 'A,B', answerOption: 'b,a' },
    '诊断 → 评估',
    '评估 → 诊断',
  ],
  [
    'a line for each pair',
    {
      type: '7',
      list: items('休克', '气促'),
      list2: items('半坐卧位', '中凹卧位'),
      userAnswer: 'A,B',
      answerOption: 'B,A',
    },
    '休克 — 半坐卧位\n气促 — 中凹卧位',
    '休克 — 中凹卧位\n气促 — 半坐卧位',
  ],
  [
    'an accounting entry',
    {
      type: '8',
      userAnswer: [{ jd: 0, type: '10', subType: '1001', option: '500' }],
      answerOption: [{ jd: '1', type: '10', subType: '1002', subName: '银行存款', option: '500' }],
    },
    '借：1001 500',
    '贷：1002银行存款 500',
  ],
  [
    'an accounting entry without an amount',
    { type: '8', userAnswer: [{ jd: '1', type: '10', subType: '1002', option: '' }], answerOption: '' },
    '贷：1002 ',
    '',
  ],
  [
    'the parts of a comprehensive question, with numbers',
    {
      type: '5',
      list: [
        { id: 'a', type: '1', subType: 5, list: items('平卧', '半坐卧'), answerOption: 'B', userAnswer: 'A' },
        { id: 'b', type: '4', subType: 2, list: [{ letter: '1', answerOption: '95' }] },
        { id: 'c', type: '9', subType: 9, answerOption: '了解心功能', userAnswer: '看心脏好不好' },
        {
          id: 'd',
          type: '8',
          answerOption: [{ jd: '0', type: '10', subType: '1002', option: '500' }],
          userAnswer: [{ jd: '0', type: '10', subType: '1001', option: '' }],
        },
      ],
    },
    '(1) 平卧\n(2) 未作答\n(3) 看心脏好不好\n(4) 未作答',
    '(1) 半坐卧\n(2) 95\n(3) 参考：了解心功能\n(4) 借：1002 500',
  ],
]

test.each(cases)('shows %s', (_kind, question, answered, right) => {
  // The cases leave out fields that don't matter to them, hence the cast; `id` is filled in for
  // all.
  const whole = { id: '1', ...question } as ExamQuestion
  // Comparing both texts as a pair shows both in the report when either differs.
  expect([answerText(whole), rightText(whole)]).toEqual([answered, right])
})
