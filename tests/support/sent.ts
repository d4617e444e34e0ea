/** How something is sent, for the journeys of `tests/sentOnce.spec.ts`. */
import type { Account, App } from './app'

/** What the learner can read, or what has to be seen. */
type Seen = string | RegExp | ((app: App) => Promise<unknown>)

export interface Sent {
  /** the first learner where nothing is said */
  as?: Account
  /** Opens what it is sent from. */
  open: (app: App) => Promise<unknown>
  fill?: (app: App) => Promise<unknown>
  /** What is filled in is not kept on the phone: after a reload it is filled in again. */
  isPrivate?: boolean
  /** the name of the button that sends it, or the taps that it takes */
  send: string | ((app: App) => Promise<unknown>)
  /** Where to. The school does once what this call asks for. */
  path: string
  /** What tells the learner that the platform has it, on the page or in a toast. */
  reads: Seen
  /** What the learner reads when it is refused, where the page has its own words for that. */
  readsWhenRefused?: Seen
  /** Where the app can't ask, or may just send again: what the learner reads when the answer is lost. */
  readsWhenLost?: Seen
  /** The page shows what has become of it, such as a like: nothing is said while nobody knows. */
  isQuiet?: boolean
  /** Opens it again after a reload where it lies in a sheet. */
  reopen?: (app: App) => Promise<unknown>
  /** What tells them so when the app closed before there was an answer, and is opened again where it was. */
  readsAgain?: Seen
}
