// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import NoticePhrase from './notice-phrase.vue'
import NoticeSheet from './notice-sheet.vue'
import NoticeSubject from './notice-subject.vue'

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

beforeEach(() => localStorage.clear())

function open(send: (notice: object) => Promise<unknown>, kind?: 'NORMAL') {
  const sheet = mount(NoticeSheet, {
    props: {
      show: true,
      kind,
      place: 'group',
      groupId: 'group',
      loadClasses: async () => [],
      send,
      'onUpdate:show': (show) => sheet.setProps({ show }),
    },
    global: { stubs: { SheetPanel, NoticePhrase: true, NoticeSubject: true } },
  })
  return {
    text: () => sheet.getComponent(NoticePhrase).props('modelValue'),
    write: (text: string) => sheet.getComponent(NoticePhrase).vm.$emit('update:modelValue', text),
    choosePhrase(text: string) {
      this.write(text)
      sheet.getComponent(NoticePhrase).vm.$emit('choose')
    },
    async chooseKind(name: string) {
      await sheet
        .findAll('button')
        .find((button) => button.text() === name)!
        .trigger('click')
    },
    async chooseLesson(scheduleId: string) {
      const lesson = { classesId: 'class', scheduleId, stationId: '' }
      sheet.getComponent(NoticeSubject).vm.$emit('choose', lesson)
      await this.tapButton()
    },
    async tapButton() {
      sheet.getComponent(SheetPanel).vm.$emit('done')
      await flushPromises()
    },
    async reopen() {
      await sheet.setProps({ show: false })
      await sheet.setProps({ show: true })
    },
    close: () => sheet.unmount(),
  }
}

it('a notice that arrives late leaves the next one alone', async () => {
  let arrive!: (answer: unknown) => void
  const send = vi.fn(() => new Promise((resolve) => (arrive = resolve)))
  const sheet = open(send, 'NORMAL')
  sheet.write('今晚七点开课')
  await sheet.tapButton()
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ content: '今晚七点开课' }))

  await sheet.reopen()
  sheet.write('明天带上教材')
  arrive(null)
  await flushPromises()
  expect(sheet.text()).toBe('明天带上教材')
})

it('each opening starts a new notice; only a text without a prepared phrase is kept', async () => {
  const send = vi.fn(async () => null)
  const first = open(send)
  await first.chooseKind('任务')
  await first.chooseLesson('old')
  first.choosePhrase('课后任务来了')

  await first.reopen()
  await first.chooseKind('任务')
  await first.chooseLesson('old')
  expect(first.text()).toBe('')
  first.write('今晚停电，晚课改到明天八点')
  await flushPromises()
  first.close()

  const second = open(send)
  await second.chooseKind('课次')
  await second.tapButton()
  await second.chooseLesson('new')
  expect(second.text()).toBe('今晚停电，晚课改到明天八点')
  await second.tapButton()
  const content = '今晚停电，晚课改到明天八点'
  expect(send).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ scheduleId: 'new', pushType: 'COURSE_PREVIEW', content }),
  )
})
