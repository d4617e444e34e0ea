import type { Fields } from './gateway'
import { fits, patternOf } from './patterns'

/** How the next calls of a path are answered, for tests and for trying things out. */
export interface ForcedAnswer {
  /** As it was called or as the catalogue has it; one that ends in "/" stands for every path below it. */
  path: string
  /** An HTTP status. */
  status?: number
  /** The envelope's code and text, or other data. */
  code?: number
  msg?: string
  data?: unknown
  /** Milliseconds to wait before answering. */
  delay?: number
  /** Closes the connection without an answer. */
  drop?: boolean
  /** How many calls are answered so; without it all of them. */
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

  /** The answer for this call; the path as it stands wins, then the longest one that it fits. */
  take(path: string, query: Fields): ForcedAnswer | undefined {
    const fitting = [...this.byPath.values()].filter((answer) => fits(patternOf(answer.path), path, query))
    const answer = this.byPath.get(path) ?? fitting.sort((a, b) => b.path.length - a.path.length)[0]
    if (answer?.times !== undefined && --answer.times <= 0) this.byPath.delete(answer.path)
    return answer
  }
}

/** Whether it replaces the answer; else it only comes later. */
export const replaces = ({ status, code, msg, data }: ForcedAnswer) =>
  [status, code, msg, data].some((part) => part !== undefined)

export function bodyOf({ status = 200, code, msg, data }: ForcedAnswer) {
  if (code === undefined && msg === undefined && data === undefined) return {}
  const isFailure = status >= 400 || (msg !== undefined && data === undefined)
  return { code: code ?? (isFailure ? 0 : 1), msg: msg ?? '', data: data ?? null }
}
