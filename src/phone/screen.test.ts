import { expect, it, vi } from 'vitest'
import { topPage } from './pages/stack'
import { screen, showActionSheet, showModal } from './screen'

vi.mock('./pages/stack', async () => {
  const { ref } = await import('vue')
  return { topPage: ref('first') }
})

it('another page cancels what its predecessor has asked; messages and questions of the app stay', async () => {
  const answers = Promise.all([
    showModal({ content: '退出登录吗？' }),
    showActionSheet({ itemList: ['分享'] }),
  ])
  void showModal({ content: '试卷没有提交', showCancel: false })
  void showModal({ content: '现在更新吗？', isOfApp: true })
  Object.assign(topPage, { value: 'second' })
  expect(await answers).toEqual([{ confirm: false, cancel: true }, -1])
  expect(screen.modals.map(({ options }) => options.content)).toEqual(['试卷没有提交', '现在更新吗？'])
  expect(screen.sheets).toEqual([])
})
