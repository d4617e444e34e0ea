/**
 * How the demonstration platform's answers are written: a file a subject in demo/gateway, found by itself.
 *
 *   export default gateway({
 *     getStuPlanClasses: ({ user }) => plansOf(user),                  // a key of the path catalogue
 *     'getClassesById/:id': ({ params }) => findClass(params.id),      // its path, then an id
 *     '/b/classes/web/stu/schedule/:id': ({ params, user }) => ...,    // a path as it stands
 *     '/h5/*': ({ path }) => raw(pageFor(path), 'text/html'),          // everything below a path
 *     'POST addPlanclasses': ({ body }) => ...,                        // where the method tells two calls apart
 *   })
 *
 * A handler returns the `data` of the envelope, at once or later. `fail(code, msg)` ends it with a refusal,
 * `raw(value, type?)` answers without an envelope, for documents and files under /cdn.
 * What a learner changes is `kept` (./state), so that the next screen finds it and a reset forgets it.
 */
import { globel } from '../../src/kernel_module/api/globel'
import type { AnswerOf } from '../../src/kernel_module/api/path'
import type { Org } from '../school/orgs'
import type { User } from '../school/people'
import type { School } from '../school/school'
import { patternOf, type Pattern } from './patterns'

/** One that was not sent is absent, though its type does not say so: `query.title ?? ''`. */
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
  /** Of a field that was sent several times: its values joined by commas. */
  query: Fields
  /** The plain fields of a form or JSON body, each as text. */
  body: Fields
  /** The JSON body as it came, for lists and records in it. */
  json<T>(): T
  params: Fields
  files: UploadedFile[]
  /** Who asks: a live record of this person in the current organisation. A visitor has one, too. */
  user: User
  org: Org
  school: School
  fail(code: number, msg: string): never
}

export type Handler<Answer = unknown> = (call: Call) => Answer | Promise<Answer>

type Catalogue = typeof globel

/** The catalogue's key in a name: without method and ids. */
type KeyIn<Name> = Name extends `${'GET' | 'POST' | 'DELETE'} ${infer Rest}`
  ? KeyIn<Rest>
  : Name extends `${infer Key}/${string}`
    ? Key
    : Name

/** What a key's path answers has the type that the app reads it as. A misspelt key is told of as the type of its answer. */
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
/** An answer without the envelope: a document, a file. */
export const raw = (value: unknown, type?: string) => new Raw(value, type)

export interface Page<T> {
  records: T[]
  total: number
  current: number
  size: number
  pages: number
}

/** One page of a list, as `current` and `size` of a query or body ask for it. */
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
