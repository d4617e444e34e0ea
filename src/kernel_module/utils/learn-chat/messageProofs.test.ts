// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { getConversationMessageList } from '../../api/common'
import { messageProofs } from './messageProofs'

// Vitest moves these mocks above the imports, so `messageProofs` gets them as well. Without a
// prepared answer, the request returns undefined, which counts as an empty page.
vi.mock('../../api/common', () => ({ getConversationMessageList: vi.fn() }))
// The id must equal `senderId` in `said`, since only the user's own messages are compared.
vi.mock('../../tools/calls/session', () => ({
  currentUser: () => ({ id: 'stu1' }),
  session: { isTeacher: false },
}))

/**
 * `MsgContent.title` is needed because messages from the screen are compared without being decoded
 * first.
 */
const said = (id: string, day: number, Text: string) => ({
  id,
  senderId: 'stu1',
  sendTime: `2026-03-0${day} 09:00:00`,
  contentType: 'TEXT',
  content: JSON.stringify({ MsgType: 'TIMTextElem', MsgContent: { Text } }),
  MsgContent: { title: Text },
})

test("an old message with the same text doesn't count as the one whose response was lost", async () => {
  const [old, shown, sent] = [said('1', 1, '收到'), said('2', 8, '老师好'), said('3', 9, '收到')]
  const { takeSnapshot, isProcessed } = messageProofs('GROUP', 'class', () => [shown])({ messBody: '收到' })
  // The screen has no "收到", so the snapshot holds no ids, just the time of its first message,
  // March 8.
  const known = await takeSnapshot!()
  expect(getConversationMessageList).not.toHaveBeenCalled()
  // Message 1 has the same words and an id that the snapshot lacks, but March 1 is before March 8,
  // so it is dropped. Message 3, of March 9, counts below.
  vi.mocked(getConversationMessageList).mockResolvedValueOnce([old, shown])
  expect(await isProcessed(known)).toBe(false)
  vi.mocked(getConversationMessageList).mockResolvedValueOnce([old, shown, sent])
  expect(await isProcessed(known)).toBe(true)
})

test("a message on the screen is in the chat, even if the chat's history couldn't be loaded", () => {
  const onScreen = [said('3', 9, '收到')]
  const proofOf = messageProofs(
    'GROUP',
    'class',
    () => undefined,
    () => onScreen,
  )
  expect(proofOf({ messBody: '收到' }).isInChat([])).toBe(true)
  expect(proofOf({ messBody: '好的' }).isInChat([])).toBe(false)
})
