/*
 * Checks that options survive the way through the browser's address bar, and that values in a
 * plain link stay as they are.
 */
import { describe, expect, it } from 'vitest'
import { browserAddress, parseAddress } from './address'

describe('addresses', () => {
  it.each([
    ['plain values', { id: '5', index: 'learn' }],
    ['special characters', { title: '100%掌握 & "重点"=1? #1+1' }],
    [
      'a value that its caller has encoded',
      { route: encodeURIComponent('/pages/a?b=1&c=%E4'), query: '%7B%22id%22%3A1%7D' },
    ],
    ['empty values and odd names', { empty: '', 'a&b': '=' }],
  ])('the browser keeps %s', (_, options) => {
    // Browsers rewrite some characters of a URL.
    const kept = new URL(browserAddress('/pages/x', options), 'http://app').hash.slice(1)
    // `parseAddress` decodes only if it finds the `~` field, so a value that its caller encoded
    // comes back with that one layer still on it.
    expect(parseAddress(kept)).toEqual({ route: '/pages/x', options })
  })

  it("a link's values are not decoded", () => {
    expect(parseAddress('pages/share/share?route=%2Fpages%2Fa&query=%7B%7D&oid=')).toEqual({
      route: 'pages/share/share',
      options: { route: '%2Fpages%2Fa', query: '%7B%7D', oid: '' },
    })
  })
})
