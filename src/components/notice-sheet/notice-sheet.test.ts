// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import NoticePhrase from './notice-phrase.vue'
import NoticeSheet from './notice-sheet.vue'

vi.mock('@/kernel_module/api/api')
vi.mock('@/phone/screen')
vi.mock('@/phone/pages', async (original) => ({
  ...(await original<object>()),
  usePageRecord: () => ({ route: 'chat', options: {} }),
}))
vi.mock('@/kernel_module/tools/calls/session', async (original) => ({
  ...(await original<object>()),
  currentUser: () => ({ id: 'T' }),
}))

const SheetPanel = { props: ['show'], emits: ['done'], template: '<div v-if="show"><slot /></div>' }

it('leaves the next notice alone when the one before has arrived at last', async () => {
  let arrive!: (answer: unknown) => void
  const send = vi.fn(() => new Promise((resolve) => (arrive = resolve)))
  const sheet = mount(NoticeSheet, {
    props: {
      show: true,
      kind: 'NORMAL' as const,
      place: 'group',
      groupId: 'group',
      loadClasses: async () => [],
      send,
      'onUpdate:show': (show) => sheet.setProps({ show }),
    },
    global: { stubs: { SheetPanel, NoticePhrase: true } },
  })
  const write = (text: string) => sheet.getComponent(NoticePhrase).vm.$emit('update:modelValue', text)
  write('今晚七点开课')
  sheet.getComponent(SheetPanel).vm.$emit('done')
  await flushPromises()
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ content: '今晚七点开课' }))

  await sheet.setProps({ show: false })
  await sheet.setProps({ show: true })
  write('明天带上教材')
  arrive(null)
  await flushPromises()
  expect(sheet.getComponent(NoticePhrase).props('modelValue')).toBe('明天带上教材')
})
