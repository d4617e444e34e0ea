import { reactive } from 'vue'

/** `resetCode` has proved the phone number and allows the user to set a new password. */
const nothingTold = () => ({ telphone: '', password: '', resetCode: '', isAgreed: false })

/**
 * What the user has entered while signing in, registering or setting a new password, so that the next page doesn't ask
 * again. In memory only: it must never get into a URL or the phone's storage.
 */
export const signingIn = reactive(nothingTold())

/** The next person on this phone starts over. */
export function forgetSigningIn(): void {
  Object.assign(signingIn, nothingTold())
}
