import type { Proof } from '@/kernel_module/tools/calls/sendOnce'

/** A text on its way to where it is to stand. */
export interface Outgoing<Added> {
  post: () => Promise<Added>
  proof: Proof
  /** The platform has it. What it has made of it is missing when that answer was lost. */
  done: (added?: Awaited<Added>) => unknown
}
