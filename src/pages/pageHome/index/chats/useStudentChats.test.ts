// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { $store } from '@/kernel_module/store'
import { useConversationStore } from '@/kernel_module/store/timModules/conversation'
import { $timInit } from '@/kernel_module/utils/learn-chat/timInit'
import { useStudentChats } from './useStudentChats'

vi.mock('@/kernel_module/api/api')
vi.mock('@/phone/pages')
vi.mock('@/kernel_module/utils/learn-chat/timInit', () => ({ $timInit: { init: vi.fn() } }))

/** Simulates chats with students who have written. */
const written = (...ids: string[]) =>
  useConversationStore().updateAllConversation(
    ids.map((userID) => ({
      type: 'C2C',
      conversationID: `C2C${userID}`,
      userProfile: { userID, nick: userID, avatar: '' },
    })),
  )
/**
 * The prefix makes these names differ from the nicks in `written`, so the tests can tell that a
 * profile was replaced.
 */
const students = (...ids: string[]) => ids.map((id) => ({ id, stuName: `学员${id}` })) as never

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})

test('a student who writes while the students load stays in the list, even if the first response arrives last', async () => {
  // Keeps each request's resolver, so that the test can answer the requests in reverse order.
  const answers: ((found: never) => void)[] = []
  vi.mocked(getAction).mockImplementation(() => new Promise((resolve) => answers.push(resolve)))
  vi.mocked($timInit.init).mockResolvedValue(undefined)
  written('1')
  const { list, refresh } = effectScope().run(useStudentChats)!
  void refresh()
  // The joined ids change from '1' to '1,2', so the watcher starts a second request while the one
  // from `refresh` is still open.
  written('1', '2')
  await flushPromises()
  answers[1](students('1', '2'))
  await flushPromises()
  // If this late answer were accepted, the known students would shrink to '1', and the filter
  // would drop student 2.
  answers[0](students('1'))
  await flushPromises()
  expect(list.value.map(({ userProfile }) => userProfile?.nick)).toEqual(['学员1', '学员2'])
})

test('loads the names of many students in parts', async () => {
  const lengths: number[] = []
  vi.mocked(getAction).mockImplementation(async (_path, data) => {
    const ids = (data as { ids: string }).ids.split(',')
    lengths.push(ids.length)
    return students(...ids)
  })
  const ids = Array.from({ length: 250 }, (_, at) => String(at))
  written(...ids)
  const { list, refresh } = effectScope().run(useStudentChats)!
  await refresh()
  // 250 ids make two full parts and a rest of 50. Renaming the chats leaves their ids unchanged,
  // so the watcher adds no further requests.
  expect(lengths).toEqual([100, 100, 50])
  expect(list.value.map(({ userProfile }) => userProfile?.nick)).toEqual(ids.map((id) => `学员${id}`))
})

test('the error message disappears once another page has connected the chat', async () => {
  vi.mocked($timInit.init).mockRejectedValue(new Error('no line'))
  const { hasFailed, refresh } = effectScope().run(useStudentChats)!
  void refresh()
  await flushPromises()
  expect(hasFailed.value).toBe(true)
  // Nothing signs in again here: the failed attempt stays recorded, and the login flag in the
  // store alone hides the message.
  $store.user.SET_IM_LOGIN(true)
  expect(hasFailed.value).toBe(false)
})
