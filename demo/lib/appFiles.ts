/*
 * Builds a request handler that answers from a folder of built files and keeps each body in memory
 * once it is loaded. The handler returns true when it has sent a reply and false when the caller
 * must answer instead. Each combination of encoding and path is read and compressed once, then
 * served from the map.
 */
import { readFile } from 'node:fs/promises'
import { extname, join, normalize } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import type { FastifyReply, FastifyRequest } from 'fastify'

/**
 * Also the list of what may be served: a path with another extension, or with none, makes the
 * handler return false.
 */
const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.webmanifest': 'application/manifest+json',
}
const encoders = { br: promisify(brotliCompress), gzip: promisify(gzip) }

/** Serves a built app as a web host should: compressed, and with files in assets/ cached for ever. */
export function appFiles(folder: string) {
  // Holds promises, not finished bodies, so requests that arrive together share one read and one
  // compression. A file that couldn't be read is remembered as undefined.
  const sent = new Map<string, Promise<Buffer | undefined>>()

  async function load(path: string, encoding?: keyof typeof encoders) {
    const file = await readFile(join(folder, path)).catch(() => undefined)
    return file && encoding ? encoders[encoding](file) : file
  }

  return async (request: FastifyRequest, reply: FastifyReply, address: string) => {
    if (request.method !== 'GET' && request.method !== 'HEAD') return false
    // Normalized before the assets/ test below: /assets/../index.html becomes /index.html and so
    // isn't cached for ever.
    const path = normalize(address.endsWith('/') ? `${address}index.html` : address)
    const type = types[extname(path)]
    if (!type) return false

    const accepted = String(request.headers['accept-encoding'] ?? '')
    const isText = !/image\/(png|jpeg)|font/.test(type)
    // The order of this array decides, not the browser's: br wins whenever both are accepted.
    const encoding = isText ? (['br', 'gzip'] as const).find((name) => accepted.includes(name)) : undefined
    const key = `${encoding} ${path}`
    if (!sent.has(key)) sent.set(key, load(path, encoding))
    const body = await sent.get(key)
    if (!body) return false

    // Headers are set only once there is a body, so a false result leaves the reply untouched for
    // the caller.
    if (encoding) reply.header('content-encoding', encoding)
    reply.headers({
      'content-type': type,
      'cache-control': path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
      vary: 'accept-encoding',
    })
    reply.send(body)
    return true
  }
}
