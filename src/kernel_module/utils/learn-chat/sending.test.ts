/*
 * Searches a simulated group of 5000 numbered messages with `isWithService`, 15 to a page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { isWithService } from './sending'

const PAGE = 15
const ids = Array.from({ length: 5000 }, (_, at) => `ann-${at + 1}`)
const getLaterMessages = vi.fn(async ({ sequence }: { sequence: number }) => {
  const page = ids.slice(sequence, sequence + PAGE)
  return { data: { messageList: page.map((ID) => ({ ID })), lastSequence: sequence + page.length } }
})
// The arrow function delays the access: `vi.mock` is hoisted above the constant, which doesn't
// exist yet when the factory runs.
vi.mock('./imSession', () => ({ imClient: { getLaterMessages: (page: never) => getLaterMessages(page) } }))

beforeEach(() => void getLaterMessages.mockClear())

// The pages hold 1001 to 1015 and 1016 to 1030, so the second has it.
test('finds a message whose response was lost at once, even if thousands have followed', async () => {
  expect(await isWithService('lesson', 'ann-1020', 1000)).toBe(true)
  expect(getLaterMessages).toHaveBeenCalledTimes(2)
})

test("doesn't claim that a message is missing before it has seen all later ones", async () => {
  expect(await isWithService('lesson', 'ann-0', 4000)).toBe(false)
  // 160 pages of 15 end at 3400, short of 5000.
  await expect(isWithService('lesson', 'ann-0', 1000)).rejects.toMatchObject({ kind: 'unanswered' })
})
