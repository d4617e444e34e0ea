/** How to submit one thing, for `tests/sentOnce.spec.ts`. */
import type { Account, App } from './app'

/** A text that the user reads, or a check of the screen. */
type Seen = string | RegExp | ((app: App) => Promise<unknown>)

export interface Sent {
  /** default: the first learner */
  as?: Account
  /** Opens the page or sheet from which it is submitted. */
  open: (app: App) => Promise<unknown>
  fill?: (app: App) => Promise<unknown>
  /** The phone doesn't store the input, so it must be filled in again after a reload. */
  isPrivate?: boolean
  /** name of the button that submits it, or the taps it takes */
  send: string | ((app: App) => Promise<unknown>)
  /** The endpoint. The backend must process this request exactly once. */
  path: string
  /** Tells the user that it has succeeded, on the page or in a toast. */
  reads: Seen
  /** What the user reads after a refusal, if the page has its own text for that. */
  readsWhenRefused?: Seen
  /** What the user reads after a lost response, if the app can't check the result or may simply send again. */
  readsWhenLost?: Seen
  /** The page itself shows the result, such as a like. No message appears while the result is unknown. */
  isQuiet?: boolean
  /** Opens its sheet again after a reload. */
  reopen?: (app: App) => Promise<unknown>
  /** Tells the user about it if the app closed before the response and opens the same page again. */
  readsAgain?: Seen
}
