import { expect, test } from 'vitest'
import { formatTime, instantOf } from '../util/schoolTime'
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

test.each([-5, 0, 5])(
  'a word that is repeated at once stays in order if clocks differ by %s s',
  async (ahead) => {
    const said = { senderId: 'T', MsgContent: { title: '好的' } }
    const at = (second: number) => formatTime((begin + second) * 1000)
    const begin = instantOf('2026-03-02 09:00:00') / 1000
    const ask = async () =>
      [0, 7].map((second) => ({ ...said, id: `${second}`, sendTime: at(second + ahead) }))
    const history = createChatHistory<ConversationMessage>({ ask, ...sameMessage })
    for (const second of [0, 7]) {
      const ID = `T-${second}`
      history.take([{ ...said, id: ID, ID, time: begin + second, sendTime: at(second) }])
    }
    await history.refresh()
    expect(history.messages.value).toMatchObject([
      { id: '0', ID: 'T-0' },
      { id: '7', ID: 'T-7' },
    ])
  },
)
