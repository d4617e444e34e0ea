/*
 * Plays a user's typing against the mention tracker. Each `type` call replaces the whole text and
 * then calls `follow`, which compares the new length with the one it remembered.
 */
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { useMentions } from './useMentions'

/** The user types "请问@苏听澜 ". */
function mentioning() {
  const written = reactive({ text: '', mentions: [] })
  const mentions = useMentions(written)
  function type(now: string) {
    written.text = now
    return mentions.follow()
  }
  const asks = [type('请问'), type('请问@')]
  mentions.add({ userId: 'T1', userName: '苏听澜' })
  return { written, mentions, type, asks }
}

test('typing "@" asks once whom to mention, also while composing Chinese after it', () => {
  const { asks, type } = mentioning()
  expect(asks).toEqual([false, true])
  // The text grows from 7 to 8 characters and ends in "@", which asks. The same text again hasn't
  // grown, and with "林" it no longer ends in "@".
  expect([type('请问@苏听澜 @'), type('请问@苏听澜 @'), type('请问@苏听澜 @林')]).toEqual([
    true,
    false,
    false,
  ])
})

test.each([
  ['请问@苏听澜', '请问', []],
  // The user corrects something before the name.
  ['问@苏听澜 ', '问@苏听澜 ', ['T1']],
  ['请问@苏听澜 在吗', '请问@苏听澜 在吗', ['T1']],
  ['', '', []],
])('after typing "%s", the text is "%s" and mentions %j', (typed, left, mentioned) => {
  // Deleting the blank leaves 6 of 7 characters and a text that ends in the name, so the whole
  // name goes. A shorter text that still ends in the blank keeps it.
  const { written, mentions, type } = mentioning()
  type(typed)
  expect(written.text).toBe(left)
  expect(mentions.take().map(({ userId }) => userId)).toEqual(mentioned)
})

test('a rewritten text drops the old mentions', () => {
  const { mentions, type } = mentioning()
  type('')
  type('邮箱是a@b.cn')
  expect(mentions.take()).toEqual([])
})
