import type { HttpAnswer } from './httpCall'

/** A call that was sent before the app's code had arrived. */
export interface EarlyCall {
  method: string
  url: string
  authorization?: string
  answer: Promise<HttpAnswer>
}

declare global {
  interface Window {
    earlyCalls?: EarlyCall[]
  }
}

/** Later, the same question means "again". */
const START = 15_000

/** The answer to the same question asked by the same person; it serves once. */
export function takeEarly(
  method: string,
  url: string,
  authorization?: string,
): EarlyCall['answer'] | undefined {
  const calls = window.earlyCalls
  if (!calls?.length) return undefined
  if (performance.now() > START) calls.length = 0
  const at = calls.findIndex(
    (call) => call.method === method && call.url === url && call.authorization === authorization,
  )
  return at < 0 ? undefined : calls.splice(at, 1)[0].answer
}
