import type { Proof } from '@/kernel_module/tools/calls/sendOnce'

/** A comment or reply that is ready to send. */
export interface Outgoing<Added> {
  post: () => Promise<Added>
  proof: Proof
  /** The backend has stored the text. `added` is missing if the response was lost. */
  done: (added?: Awaited<Added>) => unknown
}
