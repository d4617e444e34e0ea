// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import QuestionFoot from './question-foot.vue'

const exam = ['上一题', '交卷', '下一题']

test.each<[string, buttons: string[], at: number, isComplete: boolean, filled: string[]]>([
  ['at the first of open questions: on', exam, 0, false, ['下一题']],
  ['at the last: hand in', exam, 2, false, ['交卷']],
  ['where nothing is open: hand in', exam, 0, true, ['交卷']],
  ['on a test that is read again: on', ['上一题', '下一题'], 0, true, ['下一题']],
  ['where only swiping leads on: hand in', ['答题卡', '提交'], 0, false, ['提交']],
])('one button stands out, %s', (_where, buttons, modelValue, isComplete, filled) => {
  const foot = mount(QuestionFoot, { props: { buttons, modelValue, isComplete, count: 3 } })
  const texts = (selector: string) => foot.findAll(selector).map((button) => button.text())
  expect(texts('button')).toEqual(buttons)
  expect(texts('.van-button--primary')).toEqual(filled)
})
