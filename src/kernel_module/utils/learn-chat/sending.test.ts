import { expect, test, vi } from 'vitest'
import { isWithService } from './sending'

const PAGE = 15
const ids = Array.from({ length: 40 }, (_, at) => `ann-${at}`)

// The service decides on the page size and returns the newest message first.
vi.mock('./imSession', () => ({
  imClient: {
    getMessageList: async ({ nextReqMessageID }: { nextReqMessageID: string }) => {
      const from = nextReqMessageID ? ids.indexOf(nextReqMessageID) : 0
      const messageList = ids.slice(from, from + PAGE).map((ID) => ({ ID }))
      return { data: { messageList, nextReqMessageID: ids[from + PAGE] ?? '' } }
    },
  },
}))

test('finds a message whose response was lost, even if many others followed', async () => {
  expect(await isWithService('GROUPlesson', 'ann-39')).toBe(true)
  expect(await isWithService('GROUPlesson', 'ann-40')).toBe(false)
})
