import { reactive } from 'vue'

/** `resetCode` has proved the number: it lets somebody set a new password. */
const nothingTold = () => ({ telphone: '', password: '', resetCode: '', isAgreed: false })

/**
 * What somebody who signs in, registers or sets a new password has told already: the other pages on this road need not
 * ask again. In memory only: no address, no storage may hold it.
 */
export const signingIn = reactive(nothingTold())

/** The next person on this phone begins anew. */
export function forgetSigningIn(): void {
  Object.assign(signingIn, nothingTold())
}
