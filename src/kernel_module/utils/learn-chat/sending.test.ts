import { expect, test, vi } from 'vitest'
import { isWithService } from './sending'

const PAGE = 15
const ids = Array.from({ length: 40 }, (_, at) => `ann-${at}`)

// A service with pages of its own size, the newest message first.
vi.mock('./imSession', () => ({
  imClient: {
    getMessageList: async ({ nextReqMessageID }: { nextReqMessageID: string }) => {
      const from = nextReqMessageID ? ids.indexOf(nextReqMessageID) : 0
      const messageList = ids.slice(from, from + PAGE).map((ID) => ({ ID }))
      return { data: { messageList, nextReqMessageID: ids[from + PAGE] ?? '' } }
    },
  },
}))

test('a message whose answer was lost is found, however much the class has said since', async () => {
  expect(await isWithService('GROUPlesson', 'ann-39')).toBe(true)
  expect(await isWithService('GROUPlesson', 'ann-40')).toBe(false)
})
