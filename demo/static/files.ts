import { Readable } from 'node:stream'
import { setTimeout as sleep } from 'node:timers/promises'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { appPicture } from './appPictures'
import { cardiogram } from './cardiogram'
import { portrait } from './faces'
import { backdrop, flyer, lettering } from './flyers'
import { pdfFile, soundFile } from './media'
import { sheetFile, wordFile } from './office'
import { roomRecording } from './rooms'
import * as scenes from './scenes'
import { livePlaylist, recording, replayPlaylist, streamHead, streamPiece } from './streams'

/** The function that draws the pictures of each folder in /cdn/data/img. It gets the file name. */
export const painters = {
  article: scenes.article,
  backdrop,
  banner: scenes.banner,
  book: scenes.book,
  cardiogram,
  certificate: scenes.certificate,
  classroom: scenes.classroom,
  cover: scenes.cover,
  document: scenes.sheet,
  flyer,
  lettering,
  live: scenes.live,
  logo: scenes.logo,
  portrait,
  poster: scenes.poster,
  scenery: scenes.scenery,
  sign: scenes.sign,
  slide: scenes.slide,
  sticker: scenes.sticker,
  tile: scenes.tile,
  view: (name: string) => scenes.banner(name, { isLink: false }),
} satisfies Record<string, (name: string) => string>

/** Files of a stream: "live.m3u8", "replay.m3u8" and the segments that both use. */
function streamFile(request: FastifyRequest, reply: FastifyReply, name: string, ending: string) {
  if (ending === 'm4s') {
    const [, piece] = /^piece-(\d+)$/.exec(name) ?? []
    const file = piece ? streamPiece(Number(piece)) : streamHead()
    return sendFile(request, reply.type('video/iso.segment'), file)
  }
  const isLive = name.startsWith('live')
  if (isLive) reply.header('cache-control', 'no-store')
  return reply.type('application/vnd.apple.mpegurl').send(isLive ? livePlaylist() : replayPlaylist())
}

/** Responds to every path of the static host, with a picture drawn for its name or a small real file. */
export function staticFile(request: FastifyRequest, reply: FastifyReply, path: string) {
  reply.header('cache-control', 'public, max-age=600')
  const pieces = path.split('/')
  const [, name, ending] = /^(.*?)(?:\.(\w+))?$/.exec(pieces.at(-1)!)!
  if (ending === 'pdf') return reply.type('application/pdf').send(pdfFile(name))
  if (ending === 'docx' || ending === 'xlsx')
    return reply.type('application/octet-stream').send(ending === 'docx' ? wordFile(name) : sheetFile(name))
  if (ending === 'mp4') return sendPart(request, reply.type('video/mp4'), roomRecording(path) ?? recording)
  if (ending === 'm3u8' || ending === 'm4s') return streamFile(request, reply, name, ending)
  if (['mp3', 'wav', 'm4a', 'aac'].includes(ending))
    return sendPart(request, reply.type('audio/wav'), soundFile(name))

  const painter = painters[pieces.at(-2) as keyof typeof painters] ?? scenes.plain
  // The app's own pictures. All others show people or things of the school.
  const isOwn = path.includes('/static/') || /^default\w+Photo$/.test(name)
  return reply.type('image/svg+xml').send(isOwn ? appPicture(path) : painter(name))
}

const SLOW = { bytes: 40_000, pause: 200 }

async function* slowly(file: Buffer) {
  for (let at = 0; at < file.length; at += SLOW.bytes) {
    await sleep(SLOW.pause)
    yield file.subarray(at, at + SLOW.bytes)
  }
}

/** Downloads are slow, so that the app's progress bar can be seen. */
const sendFile = ({ url }: FastifyRequest, reply: FastifyReply, file: Buffer) =>
  url.includes('/download/')
    ? reply.header('content-length', file.length).send(Readable.from(slowly(file), { objectMode: false }))
    : reply.send(file)

/** Players request a part of the file when the learner skips forwards or back. */
function sendPart(request: FastifyRequest, reply: FastifyReply, file: Buffer) {
  reply.header('accept-ranges', 'bytes')
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '') ?? []
  if (!from) return sendFile(request, reply, file)
  const first = Number(from)
  const last = Math.min(Number(to || file.length - 1), file.length - 1)
  if (first > last) return reply.code(416).header('content-range', `bytes */${file.length}`).send()
  reply.code(206).header('content-range', `bytes ${first}-${last}/${file.length}`)
  return sendFile(request, reply, file.subarray(first, last + 1))
}
