/*
 * Checks how `readStream` turns a host's playlists into stored ones with numbered files, and which
 * streams it refuses. Each test first hands its playlists to `serve`, which replaces `fetch`, and
 * then calls `read`. Playlists are all that needs serving, since segments and keys are listed
 * without being requested.
 */
import { expect, test, vi } from 'vitest'
import { readStream } from './storedStream'
import { NotStorable } from './videoFiles'

const HOST = 'https://video.test/lesson/'

/** The host's playlists, by address */
function serve(playlists: Record<string, string[]>) {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address) => {
    // The key is what follows HOST, including the query. A name that isn't listed gives a 404.
    const lines = playlists[String(address).replace(HOST, '')]
    // With CRLF, a carriage return left on a line would show up in the expected texts.
    return new Response(lines?.join('\r\n'), { status: lines ? 200 : 404 })
  })
}
const read = (name = 'main.m3u8') => readStream(HOST + name, new AbortController().signal)

test('the first quality is stored with its separate sound, without any address', async () => {
  serve({
    'main.m3u8': [
      '#EXTM3U',
      '#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="low",NAME="中文",URI="low.m3u8"',
      '#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="high",NAME="English",URI="english.m3u8"',
      '#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="high",NAME="中文",DEFAULT=YES,URI="sound/1.m3u8?sign=5"',
      '#EXT-X-STREAM-INF:BANDWIDTH=900,AUDIO="high"',
      'picture.m3u8',
      '#EXT-X-STREAM-INF:BANDWIDTH=100,AUDIO="low"',
      'small.m3u8',
    ],
    'picture.m3u8': [
      '#EXTM3U',
      '## created 12:03:11',
      '#EXT-X-KEY:METHOD=AES-128,URI="/keys/1?sign=5",IV=0x1',
      '#EXT-X-MAP:URI="all.mp4",BYTERANGE="100@0"',
      '#EXTINF:4.0,',
      '#EXT-X-BYTERANGE:500@100',
      'all.mp4',
      '#EXTINF:4.0,',
      '#EXT-X-BYTERANGE:600',
      'all.mp4',
      '#EXT-X-KEY:METHOD=NONE',
      '#EXTINF:2.0,',
      'https://other.test/end.ts',
      '#EXTINF:2.0,',
      'https://other.test/end.ts',
      '#EXT-X-ENDLIST',
    ],
    'sound/1.m3u8?sign=5': ['#EXTM3U', '#EXTINF:6.0,', 'a.aac', '#EXTINF:6.0,', 'b.aac', '#EXT-X-ENDLIST'],
  })
  const { playlists, files } = await read()
  // {4} appears twice because the same address with the same start keeps its number. The sound
  // goes on with {5}, as both playlists fill one list of files.
  expect(Object.values(playlists).map((text) => text.split('\n'))).toEqual([
    [
      '#EXTM3U',
      '#EXT-X-KEY:METHOD=AES-128,URI="{0}",IV=0x1',
      '#EXT-X-MAP:URI="{1}"',
      '#EXTINF:4.0,',
      '{2}',
      '#EXTINF:4.0,',
      '{3}',
      '#EXT-X-KEY:METHOD=NONE',
      '#EXTINF:2.0,',
      '{4}',
      '#EXTINF:2.0,',
      '{4}',
      '#EXT-X-ENDLIST',
    ],
    ['#EXTM3U', '#EXTINF:6.0,', '{5}', '#EXTINF:6.0,', '{6}', '#EXT-X-ENDLIST'],
    [
      '#EXTM3U',
      '#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="high",NAME="中文",DEFAULT=YES,URI="{sound}"',
      '#EXT-X-STREAM-INF:BANDWIDTH=900,AUDIO="high"',
      '{picture}',
    ],
  ])
  // A range without a start follows the one before: 500@100 ends at 599, so 600 covers 600 to
  // 1199. `until` adds up durations, 4 + 4 + 2 = 10, and keeps the value of a file's first use. It
  // starts from 0 again for the sound.
  expect(files.map(({ address, from, to, until }) => [address, from, to, until])).toEqual([
    ['https://video.test/keys/1?sign=5', undefined, undefined, 0],
    [`${HOST}all.mp4`, 0, 99, 0],
    [`${HOST}all.mp4`, 100, 599, 4],
    [`${HOST}all.mp4`, 600, 1199, 8],
    ['https://other.test/end.ts', undefined, undefined, 10],
    [`${HOST}sound/a.aac`, undefined, undefined, 6],
    [`${HOST}sound/b.aac`, undefined, undefined, 12],
  ])
})

// The first playlist has no EXT-X-ENDLIST, the second a KEYFORMAT other than "identity".
test.each([
  ['is still live', ['#EXTM3U', '#EXTINF:4.0,', 'a.ts']],
  [
    'is protected',
    [
      '#EXTM3U',
      '#EXT-X-KEY:METHOD=SAMPLE-AES,URI="skd://1",KEYFORMAT="com.apple.streamingkeydelivery"',
      '#EXTINF:4.0,',
      'a.ts',
      '#EXT-X-ENDLIST',
    ],
  ],
])("a stream that %s can't be stored", async (_, lines) => {
  serve({ 'main.m3u8': lines })
  await expect(read()).rejects.toThrow(NotStorable)
})

test('a login page in place of a playlist is a failed attempt, not a protected lesson', async () => {
  serve({ 'main.m3u8': ['<!DOCTYPE html>', '<title>登录</title>'] })
  // The kind of error matters: `keepVideo` answers NotStorable by trying the next address, but
  // passes other errors on.
  await expect(read()).rejects.not.toThrow(NotStorable)
})
