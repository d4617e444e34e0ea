import type { HttpAnswer } from './httpCall'

/** A request that was sent before the app's code had loaded. */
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

/** From this time (ms) on, the same request means "reload" and needs a fresh response. */
const START = 15_000

/** The response to an early request with the same method, URL and user. Each is used only once. */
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
