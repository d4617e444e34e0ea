/*
 * Sets up how a Fastify server parses bodies, and turns a request into an untyped body plus a list
 * of uploaded files. Multipart requests bypass the text parsers and are read part by part in
 * `sentWith`. `plainFields` then reduces a body to flat text fields.
 */
import multipart from '@fastify/multipart'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Fields, UploadedFile } from './gateway'

/** Parses request bodies: forms, JSON (also an empty body) and everything else as text. */
export function readBodies(server: FastifyInstance) {
  server.register(multipart, { limits: { fileSize: 200 * 1024 * 1024 } })
  // Without this, Fastify's own JSON parser would win over `*` and refuse an empty body.
  server.removeContentTypeParser(['application/json', 'text/plain'])
  server.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    (_request, body, done) => done(null, joined(new URLSearchParams(String(body)))),
  )
  server.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, done) =>
    done(null, parsed(String(body))),
  )
}

export interface Sent {
  body: unknown
  files: UploadedFile[]
}

export async function sentWith(request: FastifyRequest): Promise<Sent> {
  // A request without a body gives an empty record, not undefined.
  if (!request.isMultipart()) return { body: request.body ?? {}, files: [] }
  const fields: Fields = {}
  const files: UploadedFile[] = []
  for await (const part of request.parts()) {
    // If a multipart field is repeated, the last value wins, unlike in `joined`.
    if (part.type === 'field') fields[part.fieldname] = String(part.value)
    else
      files.push({
        field: part.fieldname,
        filename: part.filename,
        mimetype: part.mimetype,
        data: await part.toBuffer(),
      })
  }
  return { body: fields, files }
}

/** A body's strings, numbers and booleans, as text. */
export function plainFields(body: unknown): Fields {
  if (typeof body !== 'object' || body === null) return {}
  const plain = Object.entries(body).filter(([, value]) =>
    ['string', 'number', 'boolean'].includes(typeof value),
  )
  return Object.fromEntries(plain.map(([key, value]) => [key, String(value)]))
}

export function joined(pairs: URLSearchParams): Fields {
  const fields: Fields = {}
  // `a=1&a=2` becomes `{ a: '1,2' }`.
  for (const [key, value] of pairs) fields[key] = key in fields ? `${fields[key]},${value}` : value
  return fields
}

function parsed(body: string): unknown {
  if (!body) return {}
  try {
    return JSON.parse(body)
  } catch {
    // Text that isn't JSON is kept as it came.
    return body
  }
}
