import type { Proof } from '@/kernel_module/tools/calls/sendOnce'

/** What the learner has typed, and the comment that they reply to, if the page lets them choose one. */
export interface Written {
  text: string
  target?: object
}

/** A comment or reply that is ready to send. */
export interface Outgoing<Added> {
  post: () => Promise<Added>
  proof: Proof
  /** The backend has stored the text. `added` is missing if the response was lost. */
  done: (added?: Awaited<Added>) => unknown
}
