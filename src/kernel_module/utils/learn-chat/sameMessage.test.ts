import { expect, test } from 'vitest'
import { instantOf } from '../util/schoolTime'
import { createChatHistory } from './history'
import { sameMessage } from './sameMessage'
import type { ConversationMessage } from './types'

test('a new picture shows beside one with the same title that was loaded just before', async () => {
  const sendTime = '2026-03-02 09:00:00'
  const picture = (imgUrl: string) => ({
    senderId: 'T',
    sendTime,
    MsgContent: { title: 'image.jpg', imgUrl },
  })
  const ask = async () => [{ id: '1', ...picture('a.jpg') }]
  const history = createChatHistory<ConversationMessage>({ ask, ...sameMessage })
  await history.refresh()
  history.take([{ id: 'T-2', ID: 'T-2', time: instantOf(sendTime) / 1000, ...picture('b.jpg') }])
  expect(history.messages.value.map(({ MsgContent }) => MsgContent?.imgUrl)).toEqual(['a.jpg', 'b.jpg'])
})
