import type { FastifyReply } from 'fastify'
import { appPicture } from './appPictures'
import { avatar } from './faces'
import { pdfFile, soundFile } from './media'
import * as scenes from './scenes'

/** Who draws the pictures of a folder under /cdn/data/img; the file's name says what is on them. */
const painters: Record<string, (name: string) => string> = {
  avatar,
  article: scenes.article,
  banner: scenes.banner,
  book: scenes.book,
  certificate: scenes.certificate,
  cover: scenes.cover,
  document: scenes.sheet,
  live: scenes.live,
  logo: scenes.logo,
  photo: scenes.photo,
  poster: scenes.poster,
  scenery: scenes.scenery,
  slide: scenes.slide,
  sticker: scenes.sticker,
  tile: scenes.tile,
}

/** Any address of the static host: a drawn picture that fits its name, or a small real file. */
export function staticFile(reply: FastifyReply, path: string) {
  reply.header('cache-control', 'public, max-age=600')
  const pieces = path.split('/')
  const [, name, ending] = /^(.*?)(?:\.(\w+))?$/.exec(pieces.at(-1)!)!
  if (ending === 'pdf') return reply.type('application/pdf').send(pdfFile(name))
  if (['mp3', 'wav', 'm4a', 'aac'].includes(ending)) return reply.type('audio/wav').send(soundFile(name))

  const painter =
    painters[pieces.at(-2)!] ?? (path.includes('/static/') ? () => appPicture(path) : scenes.plain)
  return reply.type('image/svg+xml').send(painter(name))
}
