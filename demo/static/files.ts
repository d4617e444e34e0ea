import type { FastifyReply } from 'fastify'
import type { Fields } from '../lib/gateway'

/** Answers an address of the static host. */
export function staticFile(reply: FastifyReply, path: string, _query: Fields) {
  const name = path.split('/').pop() ?? ''
  return reply
    .type('image/svg+xml')
    .send(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 9"><title>${name}</title><rect width="16" height="9" fill="#dbe6f4"/></svg>`,
    )
}
