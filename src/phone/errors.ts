/** What the phone's functions reject with. */
import { isNative } from './device'
import { showToast } from './screen'

/** The error's `code` if the user cancelled a payment and paid nothing. After any other error, it may have succeeded. */
export const CANCELLED = 'CANCELLED'

/** Thrown when this device can't do something. A toast has already told the user. */
export class NotHere extends Error {
  override name = 'NotHere'
}

export function tellUser(title: string): NotHere {
  showToast({ title })
  return new NotHere(title)
}

/** Shows a toast. `purpose` is what the user wanted to do, as part of its text. */
export const tellNotHere = (purpose: string): NotHere =>
  tellUser(isNative() ? `本应用暂不能${purpose}，请联系您的机构` : `网页版不能${purpose}，请使用手机应用`)
