// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { markupText } from '@/kernel_module/utils/learn-chat/messageNodes'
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

/**
 * Shows its content only while open, like a real sheet, and declares "done" so that tapButton can
 * emit it in place of the sheet's button.
 */
const SheetPanel = { props: ['show'], emits: ['done'], template: '<div v-if="show"><slot /></div>' }

// Text can outlive a sheet, as the second sheet below shows, so no test may inherit what an
// earlier one stored.
beforeEach(() => localStorage.clear())

/**
 * With a kind the sheet is ready for text at once. Without one, a test first goes through
 * chooseKind and chooseLesson.
 */
function open(send: (notice: object) => Promise<unknown>, kind?: 'NORMAL') {
  const sheet = mount(NoticeSheet, {
    props: {
      show: true,
      kind,
      to: '晚课班',
      place: 'group',
      groupId: 'group',
      loadClasses: async () => [],
      send,
      'onUpdate:show': (show) => sheet.setProps({ show }),
    },
    global: { stubs: { SheetPanel, NoticePhrase: true, NoticeSubject: true } },
  })
  // These helpers call each other through `this`, so use them as methods of the returned object
  // and don't destructure them.
  return {
    text: () => sheet.getComponent(NoticePhrase).props('modelValue'),
    write: (text: string) => sheet.getComponent(NoticePhrase).vm.$emit('update:modelValue', text),
    choosePhrase(html: string) {
      sheet.getComponent(NoticePhrase).vm.$emit('update:phrase', html)
      // The stubbed phrase component emits nothing by itself, so the plain text that belongs to
      // the phrase has to be sent along as a second update.
      this.write(markupText(html))
    },
    async chooseKind(name: string) {
      await sheet
        .findAll('button')
        .find((button) => button.text() === name)!
        .trigger('click')
    },
    async chooseLesson(scheduleId: string) {
      const lesson = { classesId: 'class', scheduleId, stationId: '', name: scheduleId }
      sheet.getComponent(NoticeSubject).vm.$emit('choose', lesson)
      // Choosing a lesson only selects it. The sheet's button confirms the choice and moves on to
      // the text.
      await this.tapButton()
    },
    goBack: () => sheet.get('.notice-back').trigger('click'),
    async tapButton() {
      sheet.getComponent(SheetPanel).vm.$emit('done')
      await flushPromises()
    },
    // Hides and shows the same instance, so its state lives on. For a fresh instance, use close
    // and then open.
    async reopen() {
      await sheet.setProps({ show: false })
      await sheet.setProps({ show: true })
    },
    close: () => sheet.unmount(),
  }
}

it('a notice that arrives late leaves the next one alone', async () => {
  let arrive!: (answer: unknown) => void
  // Stays pending until the test calls arrive, which allows the sheet to be reopened while the
  // first notice is still on its way.
  const send = vi.fn(() => new Promise((resolve) => (arrive = resolve)))
  const sheet = open(send, 'NORMAL')
  sheet.write('今晚七点开课')
  await sheet.tapButton()
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ content: '今晚七点开课' }))

  await sheet.reopen()
  sheet.write('明天带上教材')
  // The first notice is confirmed only now. Clearing the text at this point would delete what was
  // written for the next notice.
  arrive(null)
  await flushPromises()
  expect(sheet.text()).toBe('明天带上教材')
})

it('an edited phrase never goes out for another lesson, but a text of their own does', async () => {
  const send = vi.fn(async () => null)
  const first = open(send)
  await first.chooseKind('任务')
  await first.chooseLesson('old')
  first.choosePhrase('<p>课后任务来了</p>')
  // Still counts as the phrase's text although it was edited, so it belongs to the lesson "old".
  first.write('课后任务来了，今天交')
  await first.reopen()
  expect(first.text()).toBe('课后任务来了，今天交')

  await first.goBack()
  await first.chooseLesson('old')
  expect(first.text(), 'the same lesson').toBe('课后任务来了，今天交')
  await first.goBack()
  await first.chooseLesson('new')
  expect(first.text(), 'another lesson').toBe('')
  const content = '今晚停电，晚课改到明天八点'
  // No phrase was chosen since the text was emptied, so this is the teacher's own text. It
  // survives both the unmounting and the change of lesson.
  first.write(content)
  await flushPromises()
  first.close()

  const second = open(send)
  expect(second.text()).toBe(content)
  await second.goBack()
  await second.chooseLesson('last')
  await second.tapButton()
  // Exactly once, because none of the steps before the last tap may send anything.
  expect(send).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ scheduleId: 'last', pushType: 'TASK', content }),
  )
})

// The first row leaves the phrase's text as it is, so its HTML goes out. In the second the text
// differs from the phrase, so it is escaped: "<" becomes "&lt;" and the line break "<br/>".
it.each([
  [
    'an unchanged phrase keeps its formatting',
    '<p>今晚<b>七点</b></p>',
    '今晚七点',
    '<p>今晚<b>七点</b></p>',
  ],
  ['markup that the teacher types stays text', '<p>今晚七点</p>', '体温<38℃\n也来', '体温&lt;38℃<br/>也来'],
])('%s', async (_, phrase, text, content) => {
  const send = vi.fn(async () => null)
  const sheet = open(send, 'NORMAL')
  sheet.choosePhrase(phrase)
  sheet.write(text)
  await sheet.tapButton()
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ content }))
})
