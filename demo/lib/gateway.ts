/**
 * Defines responses of the demo backend. Each file in demo/gateway has some; new files are found by themselves.
 *
 *   export default gateway({
 *     getStuPlanClasses: ({ user }) => plansOf(user),                  // a key of the app's path catalogue
 *     'getClassesById/:id': ({ params }) => findClass(params.id),      // the key's path, followed by an id
 *     '/b/classes/web/stu/schedule/:id': ({ params, user }) => ...,    // a literal path
 *     '/h5/*': ({ path }) => raw(pageFor(path), 'text/html'),          // everything below a path
 *     'POST addPlanclasses': ({ body }) => ...,                        // only for this method
 *   })
 *
 * - A handler returns the envelope's `data`, or a promise of it.
 * - `fail(code, msg)` refuses the request.
 * - `raw(value, type?)` responds without the envelope, for documents and files under /cdn.
 * - Store what users change with `kept` (./state): the next request finds it, and a reset deletes it.
 */
import { globel } from '../../src/kernel_module/api/globel'
import type { AnswerOf } from '../../src/kernel_module/api/path'
import type { Org } from '../school/orgs'
import type { User } from '../school/people'
import type { School } from '../school/school'
import { patternOf, type Pattern } from './patterns'

/** A field that wasn't sent is undefined, although the type doesn't say so: write `query.title ?? ''`. */
export type Fields = Record<string, string>

export interface UploadedFile {
  field: string
  filename: string
  mimetype: string
  data: Buffer
}

export interface Call {
  method: string
  path: string
  headers: Fields
  /** If a field was sent several times, its values are joined by commas. */
  query: Fields
  /** The strings, numbers and booleans of a form or JSON body, as text. */
  body: Fields
  /** The JSON body as it was sent, for lists and records in it. */
  json<T>(): T
  params: Fields
  files: UploadedFile[]
  /** The signed-in user in the current organisation. Visitors are users, too. */
  user: User
  org: Org
  school: School
  fail(code: number, msg: string): never
}

export type Handler<Answer = unknown> = (call: Call) => Answer | Promise<Answer>

type Catalogue = typeof globel

/** The catalogue key in a handler's name, without method and ids. */
type KeyIn<Name> = Name extends `${'GET' | 'POST' | 'DELETE'} ${infer Rest}`
  ? KeyIn<Rest>
  : Name extends `${infer Key}/${string}`
    ? Key
    : Name

/** A handler has to return what the app expects from that path. For a misspelt key, the type error says so. */
type AnswerTo<Name> =
  KeyIn<Name> extends keyof Catalogue
    ? AnswerOf<Catalogue[KeyIn<Name>]> | null | undefined | Raw
    : KeyIn<Name> extends ''
      ? unknown
      : 'The path catalogue has no such key'

type Handlers<Names extends string> = { [Name in Names]: Handler<AnswerTo<Name>> }

export interface Route extends Pattern {
  name: string
  method?: string
  handler: Handler
}

export function gateway<Names extends string>(handlers: Handlers<Names>): Route[] {
  return Object.entries<Handler>(handlers).map(([name, handler]) => toRoute(name, handler))
}

function toRoute(name: string, handler: Handler): Route {
  const [, method, target] = /^(?:([A-Z]+) )?(.+)$/.exec(name)!
  return { name, method, ...patternOf(addressOf(target)), handler }
}

function addressOf(target: string): string {
  if (target.startsWith('/')) return target
  const [key, ...rest] = target.split('/')
  const path = (globel as Record<string, string>)[key]
  if (!path) throw new Error(`The path catalogue has no key "${key}"`)
  return [path.replace(/\/$/, ''), ...rest].join('/')
}

export class Refusal extends Error {
  constructor(
    readonly code: number,
    msg: string,
  ) {
    super(msg)
  }
}

export class Raw {
  constructor(
    readonly value: unknown,
    readonly type = 'application/json; charset=utf-8',
  ) {}
}
/** A response without the envelope, such as a document or a file. */
export const raw = (value: unknown, type?: string) => new Raw(value, type)

export interface Page<T> {
  records: T[]
  total: number
  current: number
  size: number
  pages: number
}

/** One page of a list, by `current` and `size` in the query or body. */
export function paged<T>(list: readonly T[], { current, size }: Fields = {}): Page<T> {
  const at = Math.max(1, Number(current) || 1)
  const length = Math.max(1, Number(size) || 10)
  return {
    records: list.slice((at - 1) * length, at * length),
    total: list.length,
    current: at,
    size: length,
    pages: Math.ceil(list.length / length),
  }
}
