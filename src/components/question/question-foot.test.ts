// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { PAGE } from '@/phone/pages'
import QuestionFoot from './question-foot.vue'

const exam = ['上一题', '交卷', '下一题']

// `at` counts from 0 and the foot is mounted with a `count` of 3, so 2 is the last question. The
// second and third cases show that either being there or `isComplete` moves the highlight from 下一题
// to 交卷.
test.each<[string, buttons: string[], at: number, isComplete: boolean, filled: string[]]>([
  ['"next" on the first question', exam, 0, false, ['下一题']],
  ['"hand in" on the last question', exam, 2, false, ['交卷']],
  ['"hand in" once all questions are answered', exam, 0, true, ['交卷']],
  ['"next" in a test that was handed in', ['上一题', '下一题'], 0, true, ['下一题']],
  ['none on the first question if there is no "next"', ['答题卡', '提交'], 0, false, []],
])('the highlighted button is %s', (_which, buttons, modelValue, isComplete, filled) => {
  const foot = mount(QuestionFoot, {
    props: { buttons, modelValue, isComplete, count: 3 },
    global: { provide: { [PAGE as symbol]: {} } },
  })
  const texts = (selector: string) => foot.findAll(selector).map((button) => button.text())
  // The order matters too: the buttons must appear as they were passed.
  expect(texts('button')).toEqual(buttons)
  expect(texts('.van-button--primary')).toEqual(filled)
})
