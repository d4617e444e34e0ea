// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import EntryEditor from './entry-editor.vue'

// Vitest hoists this above the imports, so the editor already gets the mocked module.
vi.mock('@/kernel_module/api/api')

test('without the table of accounts, a line keeps its codes and the learner can enter an amount', async () => {
  const line = { jd: 0, option: '', type: '10', subType: '1001' }
  const editor = mount(EntryEditor, {
    props: { line, accounts: [], show: true },
    global: { stubs: { SheetPanel: { template: '<div><slot /><slot name="footer" /></div>' } } },
  })
  await editor.get('input[placeholder="请输入金额"]').setValue('300')
  await editor.get('.van-button--primary').trigger('click')
  // Exactly one event with one argument: the codes are unchanged and the amount is still a string.
  expect(editor.emitted('done')).toEqual([[{ ...line, option: '300' }]])
})
