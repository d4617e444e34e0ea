import { isLoggedOut } from '@/kernel_module/tools/session'
import { showToast } from '@/phone/screen'

/** For a call whose failure the page has a word of its own for, in place of the gateway's. */
export const orSay =
  (title: string) =>
  (reason: unknown): never => {
    if (!isLoggedOut(reason)) showToast({ title })
    throw reason
  }
