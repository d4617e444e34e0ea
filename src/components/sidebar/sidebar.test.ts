// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { getAction, postAction } from '@/kernel_module/api/api'
import { $mRouter } from '@/kernel_module/common/router'
import { $store } from '@/kernel_module/store'
import { Failure } from '@/kernel_module/tools/failure'
import { getStorage } from '@/phone/storage'
import type { ItemKind } from './boardItems'
import { sectionAt } from './sectionAt'
import Sidebar from './sidebar.vue'

vi.mock('@/kernel_module/api/api')
// Keeps the real module except for the functions that tie the sidebar to a running page.
// `leadOnFrom` goes on to the next step immediately.
vi.mock('@/phone/pages', async (original) => ({
  ...(await original<object>()),
  usePageFrame: () => 'body',
  usePageRecord: () => ({}),
  usePullDownStop: () => () => {},
  leadOnFrom: (_page: unknown, next: () => unknown) => next(),
}))

/**
 * Responses by path; a path that isn't listed yields undefined. The user's board B is deliberately
 * not the first, so that it differs from the fallback index 0. The two class names have 16 and 17
 * characters, one on each side of the limit for shortening.
 */
const answers: Record<string, unknown> = {
  '/b/material/web/wxapp/user/s-info': [
    { id: 'A', sname: '护士' },
    { id: 'B', sname: '教师' },
    { id: 'C', sname: '会计' },
  ],
  '/b/material/wxapp/home/getOrgCardItemsBySids': {
    A: [{ id: 'a1', title: '护士招聘', sid: 'A' }],
    B: [
      { id: 'b1', title: '教师招聘', sid: 'B' },
      { id: 'b2', title: '教师公告', sid: 'B' },
    ],
  },
  '/b/classes/wxapp/home/planclasses': [
    { id: '1', planclassesId: 'p1', planclassesName: '一二三四五六七八九十一二三四五六' },
    { id: '2', planclassesId: 'p2', planclassesName: '一二三四五六七八九十一二三四五六七' },
  ],
}

async function open(itemtype: ItemKind) {
  const sidebar = mount(Sidebar, {
    props: { itemtype, modalName: 'viewModal', modalRoute: 'job' },
    global: { stubs: { teleport: true } },
  })
  // The boards and items arrive in promises, so nothing can be looked up before these have
  // settled.
  await flushPromises()
  // Finds an item by its exact text. If none matches, the test fails with an error here.
  const tap = async (text: string) => {
    await sidebar
      .findAll('.sidebar-item')
      .find((item) => item.text() === text)!
      .trigger('click')
    await flushPromises()
  }
  return { sidebar, tap }
}

// Storage, store and recorded calls outlive a test, so each one starts from a fresh state with a
// user on board B. The router and the user request are stubbed, so no test navigates or loads a
// user.
beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  $store.user.userInfo = { sid: 'B' }
  vi.mocked(getAction).mockImplementation(async (path) => answers[path] as never)
  vi.mocked(postAction).mockResolvedValue(null)
  vi.spyOn($mRouter, 'reLaunch').mockReturnValue()
  vi.spyOn($store.user, 'GetUserInfo').mockResolvedValue({})
})

it("shows each board with its cards and marks the user's own", async () => {
  const { sidebar } = await open('recruit')
  expect(sidebar.findAll('section').map((section) => section.text())).toEqual([
    '护士护士招聘',
    '教师教师招聘教师公告',
    '会计暂无内容',
  ])
  expect(sidebar.get('[aria-current=true]').text()).toBe('教师')
})

// Each of the two requests is held back once, because the drawer needs both before it can scroll
// to a board.
it.each(['/b/material/web/wxapp/user/s-info', '/b/material/wxapp/home/getOrgCardItemsBySids'])(
  "opens at the user's own board, even if %s responds last",
  async (latePath) => {
    // The promise's resolver is kept outside, so the test decides when the late response arrives.
    let answer!: () => void
    const isDue = new Promise<void>((resolve) => (answer = resolve))
    vi.mocked(getAction).mockImplementation(async (path) => {
      if (path === latePath) await isDue
      return answers[path] as never
    })
    const scrollTo = vi.spyOn(Element.prototype, 'scrollTo')
    const { sidebar } = await open('recruit')
    // One response is still pending, so the groups must not be rendered yet.
    expect(sidebar.find('.side-drawer-groups').exists()).toBe(false)
    answer()
    await flushPromises()
    // The contexts are the elements that `scrollTo` was called on. Comparing the whole array also
    // proves that it was called exactly once.
    expect(scrollTo.mock.contexts).toEqual([sidebar.get('.side-drawer-groups').element])
  },
)

it("reports a card of the user's board, and changes the board for a card of another one", async () => {
  const { sidebar, tap } = await open('recruit')
  await tap('教师公告')
  // The event carries the card's index within its own board: 教师公告 is the second card of B, hence
  // 1. The drawer closes once, without arguments.
  expect([sidebar.emitted('changeModel'), sidebar.emitted('hideModal')]).toEqual([[[1]], [[]]])
  expect(postAction).not.toHaveBeenCalled()

  await tap('护士招聘')
  expect(postAction).toHaveBeenCalledWith('/b/material/web/wxapp/user/changeS', { sid: 'A' })
  expect($mRouter.reLaunch).toHaveBeenCalledWith({
    route: '/pages/pageHome/pageHome',
    query: { index: 'job' },
  })
  // Changing the board relaunches the home page, so the chosen card's index is handed over through
  // the storage. 护士招聘 is the first card of A, hence 0.
  expect(getStorage('presentModelIndex')).toBe(0)
})

// After a refusal, neither the relaunch nor the closing of the drawer may happen.
it('stays on the board if the backend refuses the change', async () => {
  vi.mocked(postAction).mockRejectedValue(new Failure('refused', '不能切换'))
  const { sidebar, tap } = await open('recruit')
  await tap('护士招聘')
  expect($mRouter.reLaunch).not.toHaveBeenCalled()
  expect(sidebar.emitted('hideModal')).toBeUndefined()
})

// A known id selects its class. An id that is no longer in the list, or none at all, falls back to
// the first class.
it.each([
  ['p2', '2'],
  ['gone', '1'],
  [undefined, '1'],
])('starts with the plan class that was used last (%s)', async (planclassesId, id) => {
  $store.user.curPlanclasses = { planclassesId }
  const { sidebar } = await open('learn')
  expect(sidebar.emitted('learnList')).toMatchObject([[{ id }]])
  expect(getStorage('planclassesIds')).toBe('p1,p2')
  expect(sidebar.findAll('.sidebar-item').map((item) => item.text())).toEqual([
    '一二三四五六七八九十一二三四五六',
    '一二三四五六七八九十一二三四五六...',
  ])
})

it('shows a notice if the learner has no plan class', async () => {
  vi.mocked(getAction).mockResolvedValue(null)
  const { sidebar } = await open('learn')
  expect(sidebar.get('section').text()).toContain('您还没有加入班级')
})

// A section counts as reached 70 pixels early: 229 + 70 is 299 and misses the top at 300, while
// 231 + 70 passes it. 730 + 70 equals 800 exactly, which is enough.
it.each([
  [0, 0],
  [229, 0],
  [231, 1],
  [730, 2],
])('at a scroll position of %i px, group %i is marked', (scrollTop, index) => {
  expect(sectionAt([0, 300, 800], scrollTop)).toBe(index)
})
