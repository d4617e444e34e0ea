/*
 * Checks how fetched pages join a chat's list. A page that overlaps the list extends it, while one
 * that doesn't touch it takes its place, and scrolling back then continues from the new oldest
 * message.
 */
import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { getNewMessgaeHistory } from '@/kernel_module/utils/learn-chat/learnChatUtil'
import { useChatMessages } from './useChatMessages'

vi.mock('@/kernel_module/utils/learn-chat/learnChatUtil', () => ({ getNewMessgaeHistory: vi.fn() }))

/**
 * Both ends are included: 4 to 8 gives five messages, and message 4 has the time 09:04.
 */
const said = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, at) => ({
    id: String(from + at),
    sendTime: `2026-03-02 09:${String(from + at).padStart(2, '0')}:00`,
  }))

test('more was written than a page holds: what is between comes when it is scrolled to', async () => {
  const history = vi.mocked(getNewMessgaeHistory)
  const chat = effectScope().run(() => useChatMessages('1', 'GROUP', () => []))!
  const ids = () => chat.messages.value.map(({ id }) => Number(id))

  history.mockResolvedValueOnce(said(1, 5))
  await chat.refresh()
  history.mockResolvedValueOnce(said(4, 8))
  await chat.refresh()
  expect(ids()).toEqual([1, 2, 3, 4, 5, 6, 7, 8])

  // 21 to 25 share nothing with 1 to 8, so keeping both would hide the gap between them.
  history.mockResolvedValueOnce(said(21, 25))
  await chat.refresh()
  expect(ids()).toEqual([21, 22, 23, 24, 25])
  history.mockResolvedValueOnce(said(16, 20))
  chat.loadOlder()
  await vi.waitFor(() => expect(ids()[0]).toBe(16))
  expect(history).toHaveBeenLastCalledWith('1', 'GROUP', '', '2026-03-02 09:21:00')
})
