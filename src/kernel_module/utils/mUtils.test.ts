/*
 * Runs the URL builder and the playback clock on tables of inputs: undefined fields vanish, and
 * values that are already encoded stay as they are.
 */
import { expect, it } from 'vitest'
import { objParseUrlAndParam, secondFormact } from './mUtils'

it.each([
  [{}, '/pagesBase/pages/error/error'],
  [{ id: 5, title: '课程表' }, '/pagesBase/pages/error/error?id=5&title=课程表'],
  [
    { url: 'https%3A%2F%2Fa.b%3Fc%3D1', from: undefined },
    '/pagesBase/pages/error/error?url=https%3A%2F%2Fa.b%3Fc%3D1',
  ],
])('builds the URL of a page with %j', (query, address) => {
  expect(objParseUrlAndParam('/pagesBase/pages/error/error', query)).toBe(address)
})

// From 3600 seconds on, hours appear without a leading zero.
it.each([
  [0, '00:00'],
  [75, '01:15'],
  [3675, '1:01:15'],
  [NaN, '00:00'],
])('formats %s seconds of playback as %s', (seconds, label) => expect(secondFormact(seconds)).toBe(label))
