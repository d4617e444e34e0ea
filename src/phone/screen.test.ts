// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { navigateTo, providePages } from './pages/stack'
import { screen, showActionSheet, showModal } from './screen'

// Any route finds a page, so `navigateTo` can open one that has no code of its own.
providePages({ entry: '/home', find: () => ({ load: async () => ({}) }) })

it("opening another page cancels the last page's questions, but not messages or the app's own questions", async () => {
  // Not awaited yet, because these two questions stay open until `navigateTo` cancels them.
  const answers = Promise.all([
    showModal({ content: '退出登录吗？' }),
    showActionSheet({ itemList: ['分享'] }),
  ])
  // Nothing answers these two dialogs, so waiting for them would block the test.
  void showModal({ content: '试卷没有提交', showCancel: false })
  void showModal({ content: '现在更新吗？', isOfApp: true })
  navigateTo({ route: '/next' })
  expect(await answers).toEqual([{ confirm: false, cancel: true }, -1])
  expect(screen.modals.map(({ options }) => options.content)).toEqual(['试卷没有提交', '现在更新吗？'])
  expect(screen.sheets).toEqual([])
})
