import type { Fields } from './gateway'
import { fits, patternOf } from './patterns'

/** Replaces the responses to a path, for tests and for trying things out. */
export interface ForcedAnswer {
  /** A path, with ids or with the catalogue's placeholders. One that ends in "/" applies to all paths below it. */
  path: string
  /** The HTTP status. */
  status?: number
  /** The envelope's code, text and data. */
  code?: number
  msg?: string
  data?: unknown
  /** Waits this many milliseconds before responding. */
  delay?: number
  /** Closes the connection without a response. */
  drop?: boolean
  /** For how many requests this applies. By default for all. */
  times?: number
}

export class ForcedAnswers {
  private byPath = new Map<string, ForcedAnswer>()

  set(answer: ForcedAnswer) {
    this.byPath.set(answer.path, { ...answer })
  }

  clear() {
    this.byPath.clear()
  }

  /** The forced response for this request. The exact path wins, then the longest matching one. */
  take(path: string, query: Fields): ForcedAnswer | undefined {
    const fitting = [...this.byPath.values()].filter((answer) => fits(patternOf(answer.path), path, query))
    const answer = this.byPath.get(path) ?? fitting.sort((a, b) => b.path.length - a.path.length)[0]
    if (answer?.times !== undefined && --answer.times <= 0) this.byPath.delete(answer.path)
    return answer
  }
}

/** Whether it replaces the response. Otherwise it only delays it. */
export const replaces = ({ status, code, msg, data }: ForcedAnswer) =>
  [status, code, msg, data].some((part) => part !== undefined)

export function bodyOf({ status = 200, code, msg, data }: ForcedAnswer) {
  if (code === undefined && msg === undefined && data === undefined) return {}
  const isFailure = status >= 400 || (msg !== undefined && data === undefined)
  return { code: code ?? (isFailure ? 0 : 1), msg: msg ?? '', data: data ?? null }
}
