import { kindOf } from '@/kernel_module/tools/failure'
import { showToast } from '@/phone/screen'

/** For a call whose failure the page has a word of its own for, in place of the gateway's. */
export const orSay =
  (title: string) =>
  (reason: unknown): never => {
    if (kindOf(reason) !== 'ended') showToast({ title })
    throw reason
  }
