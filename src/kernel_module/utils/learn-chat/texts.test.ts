// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { ImMessage } from '@/phone/messaging'
import { appInfo } from '../../common/appInfo'
import { provideSession, type Session } from '../../tools/calls/session'
import { useConversationStore } from '../../store/timModules/conversation'
import { fileIn } from './copies'
import { arrivedMessage, decodeMessages, type Talk } from './decode'
import { emojiList } from './emojiList'
import { markupNodes, markupText, messageNodes } from './messageNodes'
import { lastTimeText, withSummary } from './summaries'
import { formatnewTime, labelTimes } from './times'
import type { ConversationMessage } from './types'

// Each test starts with empty storage, a new store and the user `me` signed in. Some tests replace
// this session to change the user's role.
beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  provideSession({ userInfo: { id: 'me', photo: 'me.png' } } as unknown as Session)
})

test('there are 120 emoji on five pages, and only the first hundred are animated', () => {
  expect(emojiList.map((page) => page.length)).toEqual([24, 24, 24, 24, 24])
  const all = emojiList.flat()
  // The number in a file name is the place plus 100. Names repeat in the last twenty: places 0 and
  // 100 are both `[微笑]`, so a code alone doesn't identify one picture.
  expect([all[0], all[99].url, all[100], all[119]]).toEqual([
    { url: '100.gif', alt: '[微笑]' },
    '199.gif',
    { url: '200.png', alt: '[微笑]' },
    { url: '219.png', alt: '[礼物]' },
  ])
})

// A real line break becomes `<br/>`, but a typed one is escaped like other markup. Brackets around
// anything but a known name stay, and `[OK]` isn't one, since the case counts.
test.each([
  ['a<b & "c"', 'a&lt;b &amp; &quot;c&quot;'],
  ['<img src=x onerror=alert(1)>', '&lt;img src=x onerror=alert(1)&gt;'],
  ['一\n二<br/>三', '一<br/>二&lt;br/&gt;三'],
  ['[注意][OK][][(笑)', '[注意][OK][][(笑)'],
  [undefined, ''],
])('%j shows as typed', (text, shown) => {
  expect(messageNodes(text)).toBe(shown)
})

// `[礼物]` is also the name of 219.png, but the earlier 177.gif wins. In `[[ok]]`, only the inner
// brackets belong to the code.
test.each([
  ['早[微笑]', '早', '100.gif', ''],
  ['[[ok]]', '[', '189.gif', ']'],
  ['[礼物]', '', '177.gif', ''],
])('a code shows the first picture with that name: %s', (text, before, file, after) => {
  // If there is no picture, `exec` returns null and the destructuring throws, which fails the test
  // too.
  const [, start, source, end] = /^(.*)<img src="([^"]*)" alt="[^"]*">(.*)$/.exec(messageNodes(text))!
  expect([start, source.split('/emoji/')[1], end]).toEqual([before, file, after])
})

// Each of the first three has a single line break, whether it is written as two paragraphs, as
// `<br>` followed by a newline, or as a newline alone. The last has an emoji code inside an
// attribute, where a picture would break the tag.
test.each([
  ['<p>大家好，</p>\n<p><b>七点</b>&nbsp;开课</p>', '大家好，\n七点\u00a0开课'],
  ['大家好，<br>\r\n七点开课', '大家好，\n七点开课'],
  ['大家好，\r\n七点开课', '大家好，\n七点开课'],
  ['<a title="[ok]" href="/a">体温 &lt;38℃</a>', '体温 <38℃'],
])('%j is shown formatted, and as text where only text fits', (html, text) => {
  const { body } = new DOMParser().parseFromString(markupNodes(html), 'text/html')
  expect(body.querySelectorAll('img')).toHaveLength(0)
  // `p + p` matches a paragraph that follows another, so two paragraphs count as one break, just
  // like one `br`.
  expect(body.querySelectorAll('br, p + p')).toHaveLength(text.includes('\n') ? 1 : 0)
  expect(markupText(html)).toBe(text)
})

test('the list of conversations shows a card without its markup, and a mention as it was typed', () => {
  const titleOf = (data: string) => {
    const payload = { data, extension: JSON.stringify({ title: '<p>a&lt;b</p>' }) }
    // `lastTime` must not be 0, or `withSummary` would return the conversation without a new
    // title.
    return withSummary({ lastMessage: { lastTime: 1, type: 'TIMCustomElem', payload } }).lastMessage?.title
  }
  expect([titleOf('Inspire'), titleOf('AT')]).toEqual(['a<b', '<p>a&lt;b</p>'])
})

test('a date shows above messages that follow after five minutes or more', () => {
  const at = (sendTime: string): ConversationMessage => ({ sendTime, MsgContent: {} })
  // The second message follows after 4:59 and gets no date. The third follows the second after
  // exactly 5:00 and gets one, so the limit is inclusive. The second also has a `T` in its time,
  // which must be read like a space.
  const list = labelTimes([at('2023-05-07 09:05:33'), at('2023-05-07T09:10:32'), at('2023-05-07 09:15:32')])
  expect(list.map(({ newTime }) => newTime)).toEqual(['2023年05月7日 9:05', null, '2023年05月7日 9:15'])
  // On iOS the day and the hour are padded: 07日 09:05 instead of 7日 9:05.
  appInfo.platform = 'ios'
  expect(formatnewTime(null, at('2023-05-07 09:05:33')).newTime).toBe('2023年05月07日 09:05')
})

test('the list of conversations shows the time for today, and otherwise the day', () => {
  vi.useFakeTimers({ now: new Date('2023-05-07T10:00:00+08:00') })
  // The offset is explicit, so the result doesn't depend on the time zone of the machine.
  // `lastTimeText` takes seconds.
  const text = (moment: string) => lastTimeText(new Date(`${moment}+08:00`).valueOf() / 1000)
  expect([text('2023-05-07T09:07:00'), text('2021-03-05T09:07:00')]).toEqual(['09:07', '2021/03/05'])
  vi.useRealTimers()
})

const text = (id: string, sendTime: string, senderId = 'A'): ConversationMessage => ({
  id,
  senderId,
  sendTime,
  contentType: 'TEXT',
  content: JSON.stringify({ MsgType: 'TIMTextElem', MsgContent: { Text: id } }),
})

test('messages are sorted and have their senders; unreadable ones are left out', () => {
  const talk = {
    conversation: { type: 'GROUP' as const, id: 'GROUP1' },
    members: [{ userId: 'A', userName: '江晚照', photo: 'a.png', type: 'SUPERVISOR' }],
  }
  // The outer JSON is valid here, but `Ext` holds a lone brace. The second broken message below
  // fails one level higher, at `content` itself. Either must drop only that message and not the
  // whole list.
  const broken = { ...text('x', '2023-05-07 09:00:01'), content: '{"MsgContent":{"Ext":"{"}}' }
  const list = decodeMessages(
    [
      text('2', '2023-05-07 09:00:02', 'me'),
      broken,
      { ...broken, content: 'no json' },
      text('1', '2023-05-07 09:00:00'),
    ],
    talk,
  )
  // `toMatchObject` also compares the length of an array, which proves that the broken ones are
  // gone. The user's own photo comes from the session, the other sender's details from the
  // members.
  expect(list).toMatchObject([
    { id: '1', senderName: '江晚照', avatar: 'a.png', role: '督学师' },
    { id: '2', avatar: 'me.png' },
  ])
})

const CLASS: Talk = {
  conversation: { type: 'GROUP', id: 'GROUP1' },
  members: [
    { userId: 'A', userName: '江晚照', photo: 'a.png', type: 'SUPERVISOR' },
    { userId: 'B', userName: '沈泽川', photo: 'b.png', type: 'STUDENT' },
  ],
}

// The text names A as its sender in every row. Only the service account may speak for somebody
// else; otherwise the sender is whoever the service says it came from, and name and role follow
// from the members. X isn't a member, so nothing is known about them.
test.each([
  ['the service account', 'administrator', ['A', '江晚照', '督学师']],
  ['a classmate', 'B', ['B', '沈泽川', undefined]],
  ['somebody outside the class', 'X', ['X', undefined, undefined]],
])('a message from %s that names a teacher as its sender', (_, from, shown) => {
  const sent = {
    senderId: 'A',
    senderName: '江晚照',
    role: '督学师',
    msgBody: { MsgType: 'TIMTextElem', MsgContent: { Text: '交资料费' } },
  }
  const message = { from, conversationType: 'GROUP', time: 1, payload: { text: JSON.stringify(sent) } }
  const [{ senderId, senderName, role }] = decodeMessages([arrivedMessage(message as ImMessage)!], CLASS)
  expect([senderId, senderName, role]).toEqual(shown)
})

const PRIVATE: Talk = { conversation: { type: 'C2C', id: 'B' }, members: [] }

// Only cards from staff keep their markup and links. In a class, the member's type tells who is
// staff. A private chat has no members here, so the session decides: for a learner the other
// person is staff, and for staff it is the user.
test.each([
  ['staff in a class', 'A', CLASS, false, true],
  ['the school itself', 'administrator', CLASS, false, true],
  ['a classmate', 'B', CLASS, false, false],
  ['somebody outside the class', 'X', CLASS, false, false],
  ['the other person in a chat with a learner', 'B', PRIVATE, false, true],
  ['the learner in it', 'me', PRIVATE, false, false],
  ['the other person in a chat with staff', 'B', PRIVATE, true, false],
  ['the staff in it', 'me', PRIVATE, true, true],
])('cards from %s', (_, senderId, talk, isTeacher, isFormatted) => {
  provideSession({ userInfo: { id: 'me' }, isTeacher } as Session)
  // `list` and `imgUrl` have the wrong types, so they are missing from both expected results.
  const fields = { title: '<b>七点</b>', linkUrl: 'https://a.example', list: 100_000_000, imgUrl: {} }
  const content = JSON.stringify({ MsgContent: { Data: 'Task', Ext: JSON.stringify(fields) } })
  // Decodes without members first, as if they had not been loaded yet, and then decodes the result
  // again with them. The first pass must therefore keep enough of the card for the second to
  // restore its markup and link.
  const early = decodeMessages([{ senderId, content }], { ...talk, members: [] })
  const [{ MsgContent }] = decodeMessages(early, talk)
  expect(MsgContent).toEqual(
    isFormatted ? { Data: 'Task', title: '<b>七点</b>', linkUrl: 'https://a.example' } : { title: '七点' },
  )
})

test("a learner's welcome is a line without a sender only in a chat between two people", () => {
  provideSession({ userInfo: { id: 'me' }, isTeacher: true } as Session)
  const card = { Data: 'WELCOME', Ext: '{"title":"系统通知：今晚停课"}' }
  const sent = [{ senderId: 'B', content: JSON.stringify({ MsgContent: card }) }]
  // In the class, the same card loses its `Data`, so a learner can't make a line there that looks
  // like a notice.
  const kinds = [PRIVATE, CLASS].map((talk) => decodeMessages(sent, talk)[0].MsgContent?.Data)
  expect(kinds).toEqual(['WELCOME', undefined])
})

test('a picture can only have a possible size', () => {
  // Negative sizes and a duration that is an object are dropped one by one, while the address
  // stays.
  const messBody = JSON.stringify({ url: 'a.png', w: -1, h: -9_000_000, duration: {} })
  expect(fileIn({ messBody })).toEqual({ url: 'a.png' })
})

test('older messages are added above, under one date, without duplicates', () => {
  const store = useConversationStore()
  store.updateCurrentConversation({ id: 'GROUP1', type: 'GROUP' })
  const dated = () => store.currentMessageList.map(({ id, newTime }) => [id, !!newTime])
  store.unshiftMessageList([text('3', '2023-05-07 09:03:00')])
  expect(dated()).toEqual([['3', true]])
  // Message 3 comes a second time and must not be doubled. It also loses its date, because message
  // 2 now stands one minute above it and carries the date for both.
  store.unshiftMessageList([text('2', '2023-05-07 09:02:00'), text('3', '2023-05-07 09:03:00')])
  expect(dated()).toEqual([
    ['2', true],
    ['3', false],
  ])
  store.resetCurrentConversation()
  expect([store.currentMessageList, store.currentConversationID]).toEqual([[], ''])
})
