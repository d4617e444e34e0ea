// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { $goto } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { useLoads } from '@/kernel_module/tools/pages/page'
import { startChat } from '@/kernel_module/utils/learn-chat/imSession'
import { getConversationProfile } from '@/kernel_module/utils/learn-chat/useSocket'
import { bus } from '@/phone/bus'
import type { ImConversation } from '@/phone/messaging'
import { type OpenPage, openPages } from '@/phone/pages'
import HeadTeacher from './head-teacher.vue'

// Vitest moves these calls above the imports, so the component gets the mocked modules too.
// Without a factory, functions return undefined and arrays become empty, which leaves openPages
// for the tests to fill.
vi.mock('@/kernel_module/common/router')
vi.mock('@/kernel_module/tools/pages/page')
vi.mock('@/kernel_module/utils/learn-chat/imSession')
vi.mock('@/kernel_module/utils/learn-chat/useSocket')
vi.mock('@/phone/pages')

/**
 * An open page with the teacher's or someone else's chat. Its route lacks the first character of
 * the route constant.
 */
const chatWith = (groupID: string) => ({ route: $mRoutesConfig.CLASSCHAT.slice(1), options: { groupID } })
/**
 * Changes the array in place, because the component imports the same one and wouldn't see a
 * replacement.
 */
const show = (...pages: object[]) =>
  (openPages as OpenPage[]).splice(0, openPages.length, ...(pages as OpenPage[]))

it("counts the teacher's new messages while their chat is closed", async () => {
  show()
  const button = mount(HeadTeacher, {
    props: { teacher: { userId: 'T' } },
    global: { plugins: [createPinia()] },
  })
  const badge = async () => {
    // The badge is rendered only after Vue's next update, so reading it right after an event would
    // give the old number.
    await nextTick()
    return button.find('.van-badge').text()
  }

  // The event may carry a single message or a list, and both must count. The next three events
  // must not: a revoked message, the learner's own and one from another chat. That leaves 2.
  bus.emit('chatMessage-C2CT', { to: 'L', message: { fromId: 'T', messBody: '在吗' } })
  bus.emit('chatMessage-C2CT', [{ fromId: 'T', messBody: '明天有课' }])
  bus.emit('chatMessage-C2CT', [{ fromId: 'T', messBody: '明天有课', isRevoked: true }])
  bus.emit('chatMessage-C2CT', [{ fromId: 'L', messBody: '好的' }])
  bus.emit('chatMessage-C2CX', [{ fromId: 'X', messBody: '别人的' }])
  expect(await badge()).toBe('2')

  await button.trigger('click')
  expect($goto).toHaveBeenCalledWith('CLASSCHAT', { groupID: 'T', chatType: 'C2C' })
  show(chatWith('T'))
  bus.emit('chatMessage-C2CT', [{ fromId: 'T', messBody: '正在聊' }])
  expect(button.find('.van-badge').exists()).toBe(false)

  // Another person's chat is open now, so messages count again. The badge shows 1 and not 3, as
  // opening the teacher's chat cleared the earlier two.
  show(chatWith('X'))
  bus.emit('chatMessage-C2CT', [{ fromId: 'T', messBody: '又来了' }])
  expect(await badge()).toBe('1')
})

it('starts with the number of unread messages once the chat service is connected', async () => {
  show()
  // The plain mock would never call the load function. This one runs it at once and ignores its
  // result.
  vi.mocked(useLoads).mockImplementation((load) => void (load as () => unknown)())
  // With a failing start, only the events below can tell the component that the service is ready.
  vi.mocked(startChat).mockRejectedValue(new Error('no line'))
  const service = (unreadCount: number) =>
    vi.mocked(getConversationProfile).mockResolvedValue({ unreadCount } as ImConversation)
  service(0)
  const pinia = createPinia()
  setActivePinia(pinia)
  const button = mount(HeadTeacher, { props: { teacher: { userId: 'T' } }, global: { plugins: [pinia] } })
  await flushPromises()
  expect(getConversationProfile).not.toHaveBeenCalled()

  bus.emit('SDK_READY')
  await flushPromises()
  // It learns the numbers a moment later.
  service(3)
  // The first answer after SDK_READY was 0, so the 3 can only come from asking again on this
  // event.
  bus.emit('CONVERSATION_LIST_UPDATED')
  await flushPromises()
  expect(button.find('.van-badge').text()).toBe('3')
})
