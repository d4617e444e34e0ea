/*
 * Runs a chat history with the rules of `sameMessage`. The gateway's copies come in through `ask`
 * and `refresh`, newly arrived messages through `take`, and the tests compare the merged list. No
 * copy has an `ID`, so pairing depends on sender, content and time.
 */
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
  // Sender, time and title equal those of the loaded picture, so only `imgUrl` tells the two
  // apart.
  history.take([{ id: 'T-2', ID: 'T-2', time: instantOf(sendTime) / 1000, ...picture('b.jpg') }])
  expect(history.messages.value.map(({ MsgContent }) => MsgContent?.imgUrl)).toEqual(['a.jpg', 'b.jpg'])
})

// The words arrive at seconds 0 and 7. With copies at -5 and 2, the one at 2 is closer to the
// first word but belongs to the second, so choosing the nearest time would swap them.
test.each([
  ['the clocks differ', [-5, 2], ['first copy', 'second copy']],
  ['the clocks differ the other way', [5, 12], ['first copy', 'second copy']],
  ['the second copy is missing', [0], ['first copy', 'second']],
])('a word that is repeated within seconds stays in order if %s', async (_, copies, ids) => {
  const said = { senderId: 'T', MsgContent: { title: '好的' } }
  const begin = instantOf('2026-03-02 09:00:00') / 1000
  const at = (second: number) => formatTime((begin + second) * 1000)
  const ask = async () =>
    copies.map((second, place) => ({
      ...said,
      id: `${['first', 'second'][place]} copy`,
      sendTime: at(second),
    }))
  const history = createChatHistory<ConversationMessage>({ ask, ...sameMessage })
  const arrive = (ID: string, second: number) =>
    history.take([{ ...said, id: ID, ID, time: begin + second, sendTime: at(second) }])
  arrive('first', 0)
  arrive('second', 7)
  await history.refresh()
  expect(history.messages.value.map(({ id, ID }) => [id, ID])).toEqual([
    [ids[0], 'first'],
    [ids[1], 'second'],
  ])
})
