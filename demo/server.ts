/*
 * Builds the demo's web server around one replaceable `School`. Each request first passes a hook
 * that adds cross-origin headers and keeps other sites away from the controls. Control routes
 * under /demo then answer directly, and the rest goes to the catch-all route, which chooses
 * between a forced response, a static file, a file of the app and a gateway handler. Handlers
 * return plain data, which is wrapped and adapted on its way out. The first import is there for
 * its effect and must stay first, so that it runs before the other modules.
 */
import './lib/zone'
import { setTimeout as wait } from 'node:timers/promises'
import Fastify, { type FastifyReply, type FastifyRequest } from 'fastify'
import { bodyOf, ForcedAnswers, type ForcedAnswer, replaces } from './lib/answers'
import { joined, plainFields, readBodies, sentWith } from './lib/bodies'
import { type Call, type Fields, Raw, Refusal, type Route, type UploadedFile } from './lib/gateway'
import { cacheHeaders, incoming, outgoing, setRealism } from './lib/realism'
import { findRoute, loadRoutes } from './lib/routes'
import { sessionOf } from './lib/sessions'
import { serveLive } from './live/routes'
import type { Owner } from './school/orgs'
import { confirmLate, confirmNow } from './school/payments'
import { School } from './school/school'
import { now, setClock } from './school/time'
import { staticFile } from './static/files'

const TOKEN_ENDPOINT = '/auth/oauth/token'
const LOG_LENGTH = 5000

interface LoggedRequest {
  method: string
  path: string
  query: Fields
  headers: Fields
  body: unknown
  /** Whether the handler has finished without refusing the request. */
  isDone?: boolean
}

interface Options {
  /** Sends a file of the app. Resolves with false if there is none. */
  appFile?: (request: FastifyRequest, reply: FastifyReply, path: string) => Promise<boolean>
  /** Called for gateway files that can't be loaded and for handlers that throw. */
  onError?: (error: Error) => void
  /** In live lessons, quizzes and classmates' messages appear by themselves. */
  hasRounds?: boolean
  /** The brand whose app is shown. The school gets its name. */
  owner?: Owner
}

/** The demo backend: the gateway at the root, static files under /cdn, controls for tests under /demo. */
export function createPlatform({ appFile, onError = console.error, hasRounds, owner }: Options = {}) {
  const server = Fastify({
    bodyLimit: 20 * 1024 * 1024,
    forceCloseConnections: true,
    // No timeout: on a busy machine, loading all gateway files can take longer than the default of ten seconds.
    pluginTimeout: 0,
  })
  const answers = new ForcedAnswers()
  // Empty until the `onReady` hook has run. `inject` and `listen` both wait for that hook, so no
  // request meets an empty list.
  let routes: Route[] = []
  // A reset replaces these objects, so code that outlives one request must read the variables
  // again and not keep their values.
  let school = new School(hasRounds, owner)
  let requests: LoggedRequest[] = []
  let unknown: string[] = []

  readBodies(server)
  server.addHook('onReady', async () => {
    routes = await loadRoutes(onError)
  })
  server.addHook('onRequest', async (request, reply) => {
    // This comes first so that the 204 and 403 answers below carry the headers too, and a page on
    // another origin can read them.
    allowOtherOrigins(request, reply)
    // Browsers ask with OPTIONS before some cross-origin requests. The answer ends here, before
    // the check for controls, so the 403 comes with the actual request.
    if (request.method === 'OPTIONS') return reply.code(204).send()
    if (isControl(request) && isFromElsewhere(request))
      return reply.code(403).send({ code: 0, msg: "only the demo's own pages may control it" })
  })

  server.get('/demo/requests', () => requests)
  server.delete('/demo/requests', () => {
    requests = []
    return { code: 1 }
  })
  server.get('/demo/unknown', () => unknown)
  server.put<{ Body: ForcedAnswer }>('/demo/answers', ({ body }, reply) => {
    if (typeof body?.path !== 'string') return reply.code(400).send({ code: 0, msg: 'path is missing' })
    answers.set(body)
    return { code: 1 }
  })
  server.delete('/demo/answers', () => {
    answers.clear()
    return { code: 1 }
  })
  server.put<{ Body: { time?: string } | undefined }>('/demo/clock', ({ body }, reply) => {
    // A missing body, a missing time and unreadable text all end up as NaN here, because an empty
    // string is no date either.
    if (Number.isNaN(Date.parse(body?.time ?? '')))
      return reply.code(400).send({ code: 0, msg: 'time is missing' })
    setClock(body!.time)
    return { code: 1, data: now() }
  })
  server.delete('/demo/clock', () => {
    setClock()
    return { code: 1, data: now() }
  })
  server.put('/demo/realism', () => {
    setRealism(true)
    return { code: 1 }
  })
  server.delete('/demo/realism', () => {
    setRealism(false)
    return { code: 1 }
  })
  server.put<{ Body: { delay?: number } | undefined }>('/demo/payments', ({ body }, reply) => {
    if (typeof body?.delay !== 'number') return reply.code(400).send({ code: 0, msg: 'delay is missing' })
    // The delay is set for the school that is current now, not for the one that a later reset
    // creates.
    confirmLate(school, body.delay)
    return { code: 1 }
  })
  server.delete('/demo/payments', () => {
    confirmNow(school)
    return { code: 1 }
  })
  // Takes a function instead of the school, because a reset puts another object in the variable.
  const live = serveLive(server, () => school)
  server.post('/demo/reset', () => {
    // Live connections are left while `school` is still the old one.
    live.leave()
    // Sessions aren't touched here, which is why a token still works after a reset.
    school = new School(hasRounds, owner)
    setClock()
    setRealism(false)
    answers.clear()
    requests = []
    unknown = []
    return { code: 1 }
  })

  server.addHook('preSerialization', async (request, _reply, payload) => {
    // Tests get the controls' answers exactly as they were recorded or set.
    if (isControl(request)) return payload
    const { protocol, host, url } = request
    const path = url.split('?')[0]
    // `outgoing` works on text, so the payload makes a round trip through JSON. Fastify skips this
    // hook for strings, buffers and streams, so files pass unchanged.
    return JSON.parse(outgoing(JSON.stringify(payload), { origin: `${protocol}://${host}`, path })) as unknown
  })
  server.addHook('onSend', async (request, reply) => {
    // A reply that has set its own cache rules keeps them.
    const isCacheable = request.method === 'GET' && !isControl(request) && !reply.hasHeader('cache-control')
    if (isCacheable) reply.headers(cacheHeaders())
  })

  // Fastify prefers more specific routes, so the controls above win over this one.
  server.all('/*', async (request, reply) => {
    // The host is a filler, since `URL` can't parse a path alone.
    const url = new URL(`http://platform${incoming(request.url)}`)
    const path = url.pathname
    const query = joined(url.searchParams)
    const found = findRoute(routes, request.method, path, query)
    // Taking a forced response uses up one of its `times`, so this must happen once per request.
    const forced = answers.take(path, query)
    // Paths under /cdn/ that end in ".o" or ".json" are treated as gateway requests: they are
    // logged, and listed as unknown if no route matches.
    const isStatic = path.startsWith('/cdn/') && !/\.(o|json)$/.test(path)
    // Files of the app come last, so they can't hide a route or a forced response. They are sent
    // before the logging below and don't appear in the log. Returning `reply` tells Fastify that
    // the answer is already on its way.
    if (!found && !forced && !isStatic && (await appFile?.(request, reply, path))) return reply

    const headers = incoming(request.headers as Fields)
    const { body: given, files } = await sentWith(request)
    const body = incoming(given)
    const sent: LoggedRequest = { method: request.method, path, query, headers, body }
    // The log holds this same object, so `askSchool` can still set `isDone` on it later. A request
    // that is delayed, dropped or refused is logged as well.
    if (!isStatic) requests.push(sent)
    // With 5000 entries in the log, the next one pushes out the oldest.
    if (requests.length > LOG_LENGTH) requests.shift()

    // The delay also works alone: if the forced response replaces nothing, the request goes on to
    // its normal handler afterwards.
    if (forced?.delay) await wait(forced.delay)
    if (forced?.drop) {
      // Fastify must give up the reply before the socket is closed, or it would try to send one.
      // The client sees a broken connection instead of a status.
      reply.hijack()
      request.raw.socket.destroy()
      return
    }
    if (forced && replaces(forced)) {
      // Clients read the token from the top level of this endpoint's answer, so forced data is
      // sent without the usual wrapping. A forced error without data still gets it.
      const isBare = path === TOKEN_ENDPOINT && forced.data !== undefined
      return reply.code(forced.status ?? 200).send(isBare ? forced.data : bodyOf(forced))
    }
    // `URL` leaves the path encoded, while files such as the teachers' recordings have encoded
    // names in their addresses. A gateway route for the same path takes precedence.
    if (isStatic && !found) return staticFile(request, reply, decodeURIComponent(path))
    if (!found) {
      const name = `${request.method} ${path}`
      if (!unknown.includes(name)) unknown.push(name)
      return reply.code(404).send({ code: 0, msg: `演示平台没有这个接口: ${name}`, data: null })
    }
    return askSchool(found, sent, files, reply)
  })

  async function askSchool(
    { route, params }: NonNullable<ReturnType<typeof findRoute>>,
    sent: LoggedRequest,
    files: UploadedFile[],
    reply: FastifyReply,
  ) {
    // Nothing is awaited between this and the call of the handler, so the session and the handler
    // get the same school even if a reset arrives.
    const session = sessionOf(sent.headers, school)
    if (!session) return reply.code(401).send({ code: 0, msg: '登录已失效，请重新登录', data: null })
    const { user, org } = session
    try {
      const data = await route.handler({ ...asCall(sent), params, files, user, org, school })
      // Set before sending, and skipped when the handler throws, so refused and failed requests
      // stay without it.
      sent.isDone = true
      // JSON drops undefined fields, so a handler that returns nothing gives `data: null`. A `Raw`
      // value is sent with its own type and without wrapping.
      if (!(data instanceof Raw)) return await reply.send({ code: 1, msg: '', data: data ?? null })
      return await reply.type(data.type).send(data.value)
    } catch (error) {
      // A refusal is a normal answer: the status stays 200 and the reason is in the body. Other
      // errors are reported with their cause and give a 500.
      if (error instanceof Refusal) return reply.send({ code: error.code, msg: error.message, data: null })
      const { method, path } = sent
      onError(new Error(`${method} ${path} failed`, { cause: error }))
      return reply.code(500).send({ code: 0, msg: `演示平台出错了: ${path}`, data: null })
    }
  }

  return server
}

/** A request as the handlers in demo/gateway get it. */
const asCall = ({
  body,
  ...sent
}: LoggedRequest): Pick<Call, keyof Omit<LoggedRequest, 'isDone'> | 'json' | 'fail'> => ({
  ...sent,
  body: plainFields(body),
  // Gives the body as it was sent, for handlers that need more than the plain fields in `body`.
  // The type isn't checked.
  json: <T>() => body as T,
  // Throwing ends the handler at once, even from a nested function, and `askSchool` turns the
  // error into the answer.
  fail: (code, msg) => {
    throw new Refusal(code, msg)
  },
})

/** Checks the matched route, because a path can be spelled in several ways, such as "/%64emo/reset". */
const isControl = ({ routeOptions }: FastifyRequest) => !!routeOptions.url?.startsWith('/demo/')

/** Any web page open on this computer can send requests here. Browsers add its origin. */
const isFromElsewhere = ({ headers: { origin }, protocol, host }: FastifyRequest) =>
  !!origin && origin !== `${protocol}://${host}`

/** Allows cross-origin requests, for the phone apps and for builds on another port. */
function allowOtherOrigins({ headers }: FastifyRequest, reply: FastifyReply) {
  if (!headers.origin) return
  // The origin is repeated instead of "*", so the answer differs by origin, and `vary` keeps
  // caches from reusing it for another one.
  reply.headers({
    'access-control-allow-origin': headers.origin,
    'access-control-allow-methods': 'GET, POST, PUT, DELETE',
    'access-control-allow-headers': headers['access-control-request-headers'] ?? '*',
    'access-control-max-age': '600',
    vary: 'origin',
  })
}
