// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { getOss, postAction } from '@/kernel_module/api/api'
import type { ExamQuestion } from '@/kernel_module/exam/records'
import { inClasses, loadAccounts, namesOf } from './accounts'
import QuestionAnswer from './question-answer.vue'

// Vitest hoists this call above the imports, so the component and `./accounts` get the mocked
// functions as well.
vi.mock('@/kernel_module/api/api')

const options = ['A', 'B', 'C'].map((letter) => ({ letter, content: `第${letter}项` }))

/**
 * Mounts a question whose defaults `fields` can override. The record is reactive because the tests
 * read the answer back from `question.userAnswer`, which the component writes. `told()` returns
 * the payload of the latest `change` event, or `undefined` if there was none.
 */
function show(fields: Partial<ExamQuestion>) {
  const question = reactive({ id: 'q', type: 1, list: options, content: '……', score: 2, ...fields })
  const page = mount(QuestionAnswer, {
    props: { question, questionIndex: 4 },
    global: { stubs: { RichText: true, SheetPanel: true } },
  })
  return { question, page, told: () => page.emitted('change')?.at(-1) }
}

test('the letters of a multiple choice are stored in alphabetical order, even if the options are in another order', async () => {
  // Reversed, the boxes stand for C, B, A: the first one is checked, and the click on `boxes[2]`
  // adds A. Order of display or of tapping would give "C,A".
  const { question, page, told } = show({ type: '2', userAnswer: 'C', list: options.toReversed() })
  const boxes = page.findAll('[role="checkbox"]')
  expect(boxes.map((box) => box.attributes('aria-checked'))).toEqual(['true', 'false', 'false'])
  await boxes[2].trigger('click')
  expect(question.userAnswer).toBe('A,C')
  expect(told()).toEqual([{ index: 4, userAnswer: 'A,C' }])
})

test.each([
  [6, 'F'],
  [2, '错误'],
])('with %i options, the right answer F reads %s', async (count, right) => {
  // A negative slice keeps the end of the list, so F is present in both cases: 6 gives A to F, 2
  // gives only E and F.
  const list = ['A', 'B', 'C', 'D', 'E', 'F'].slice(-count).map((letter) => ({ letter, content: '……' }))
  const { page } = show({ list, answerOption: 'F' })
  await page.setProps({ isDisabled: true })
  expect(page.get('.answer-panel p').text()).toBe(right)
})

test('after a test, the right options are marked although the key has small letters', async () => {
  const { page } = show({ type: 2, answerOption: 'a,c', userAnswer: 'A,B', isRight: 'N' })
  await page.setProps({ isDisabled: true })
  // The mark is expected as the last class of an option. A is chosen and in the key, B is chosen
  // but not in it, and C is in the key though not chosen.
  const marks = page.findAll('.question-option').map((option) => option.classes().at(-1))
  expect(marks).toEqual(['right', 'wrong', 'right'])
})

test('moving a row changes the answer, and the next move starts from there', async () => {
  const { question, page } = show({ type: 6, userAnswer: '' })
  const move = (letter: string, key: string) =>
    page.get(`button[aria-label^="拖动 ${letter}"]`).trigger('keydown', { key })
  // An empty answer starts from the options' order A, B, C. If the second move started there too,
  // it would give "A,C,B".
  await move('A', 'ArrowDown')
  expect(question.userAnswer).toBe('B,A,C')
  await move('C', 'ArrowUp')
  expect(question.userAnswer).toBe('B,C,A')
})

test('another question in the same place starts with its own answer', async () => {
  const { page } = show({ type: 6, userAnswer: 'C,B,A' })
  // Only the prop changes, the component stays mounted. If it held on to the order C, B, A, then A
  // would still be in third place.
  await page.setProps({ question: reactive({ id: 'r', type: 6, list: options, userAnswer: '' }) })
  await nextTick()
  expect(page.get('button[aria-label^="拖动 A"]').attributes('aria-label')).toContain('第 1 位')
})

test('an empty table of accounts is requested again at the next question', async () => {
  const list = [{ type: 'subjectInfo', url: 'https://cdn.test/accounts.json' }]
  // Just two responses are prepared, so the third size of 1 must come from the table kept after
  // the second call.
  vi.mocked(postAction).mockResolvedValueOnce({ list: [] }).mockResolvedValueOnce({ list })
  vi.mocked(getOss).mockResolvedValueOnce([{ code: '10', name: '资产类' }])
  const sizes = []
  for (let time = 0; time < 3; time++) sizes.push((await loadAccounts()).length)
  expect(sizes).toEqual([0, 1, 1])
})

test('accounts belong to a class that precedes them, and a line is named by both codes', () => {
  // 1001 comes before its parent 10 and stays a row of its own, which is why the class has index 1
  // below.
  const table = inClasses([
    { code: '1001', name: '早来的科目', parentCode: '10' },
    { code: '10', name: '资产类', parentCode: '0' },
    { code: '1002', name: '银行存款', parentCode: '10' },
  ])
  expect(table.map(({ name, childList }) => [name, childList.length])).toEqual([
    ['早来的科目', 0],
    ['资产类', 1],
  ])
  const line = { jd: 0, option: '', type: '10', subType: '1002' }
  expect(namesOf(line, table)).toMatchObject({
    index: 1,
    subIndex: 0,
    parentName: '资产类',
    subName: '银行存款',
  })
  expect(namesOf({ ...line, type: '20' }, table)).toEqual({})
})
