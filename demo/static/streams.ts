/**
 * Turns the only lesson recording into two streams: a replay of ten minutes, and a live lesson that is always on. Both
 * repeat the same minute. It is split at the file's fragments, because each begins with a key frame.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'

export const recording = readFileSync(join(import.meta.dirname, 'lesson.mp4'))

const PIECE_SECONDS = 2
const REPEATS = 10
const LIVE_PIECES = 8

/**
 * The start of each fragment ("moof" and "mdat"). The part before the first one has the data that players need for all.
 */
const starts: number[] = []
for (let at = 0; at < recording.length; at += recording.readUInt32BE(at)) {
  if (recording.toString('latin1', at + 4, at + 8) === 'moof') starts.push(at)
}

export const streamHead = () => recording.subarray(0, starts[0])
export const streamPiece = (at: number) => recording.subarray(starts[at], starts[at + 1])

function playlist(first: number, count: number, head: string[], end: string[] = []): string {
  const pieces = Array.from({ length: count }, (_, at) => {
    const piece = (first + at) % starts.length
    const isNewRound = piece === 0 && at > 0
    return `${isNewRound ? '#EXT-X-DISCONTINUITY\n' : ''}#EXTINF:${PIECE_SECONDS}.0,\npiece-${piece}.m4s`
  })
  return [
    '#EXTM3U',
    '#EXT-X-VERSION:7',
    `#EXT-X-TARGETDURATION:${PIECE_SECONDS}`,
    ...head,
    '#EXT-X-MAP:URI="head.m4s"',
    ...pieces,
    ...end,
    '',
  ].join('\n')
}

export const replayPlaylist = () =>
  playlist(0, starts.length * REPEATS, ['#EXT-X-PLAYLIST-TYPE:VOD'], ['#EXT-X-ENDLIST'])

/** The last few segments by the clock, so that all viewers see the same moment. */
export function livePlaylist(): string {
  const newest = Math.floor(Date.now() / 1000 / PIECE_SECONDS)
  const first = newest - LIVE_PIECES
  const rounds = Math.floor(first / starts.length)
  return playlist(first, LIVE_PIECES, [
    `#EXT-X-MEDIA-SEQUENCE:${first}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${rounds}`,
  ])
}
