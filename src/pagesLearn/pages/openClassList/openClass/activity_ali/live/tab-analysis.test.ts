// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { getExamContentByOs } from '@/kernel_module/exam/documents'
import { Failure } from '@/kernel_module/tools/failure'
import TabAnalysis from './tab-analysis.vue'

vi.mock('@/kernel_module/exam/documents')

/**
 * Each option's text names its exam and its question, so the visible text tells which of both the
 * tab shows.
 */
const paper = (id: string) => ({
  id,
  list: ['1', '2'].map((place) => ({
    id: place,
    type: 1,
    list: [{ letter: 'A', content: `${id}的选项${place}` }],
  })),
})

it('shows a question only with the figures of its own exam', async () => {
  setActivePinia(createPinia())
  // The address doubles as the exam's id here, so E1 and E2 load different papers.
  vi.mocked(getExamContentByOs).mockImplementation(async (url) => paper(url))
  const record = { examId: 'E1', examUrl: 'E1', currentQuestionId: '2' }
  const tab = mount(TabAnalysis, { props: { record }, global: { stubs: { RichText: true } } })
  await flushPromises()
  expect(tab.text()).toContain('E1的选项2')

  // An unknown question id leaves the last known question in place.
  await tab.setProps({ record: { ...record, currentQuestionId: 'unknown' } })
  await flushPromises()
  expect(tab.text()).toContain('E1的选项2')

  // E2's paper fails to load. E1's options have to go all the same, or they would stand beside the
  // figures of E2.
  vi.mocked(getExamContentByOs).mockRejectedValueOnce(new Failure('unanswered'))
  await tab.setProps({ record: { ...record, examId: 'E2', examUrl: 'E2' } })
  await flushPromises()
  expect(tab.text()).not.toContain('选项')
})
