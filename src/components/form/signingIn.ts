import { reactive } from 'vue'

/**
 * What somebody who signs in, registers or sets a new password has told already: the other pages on this road need not
 * ask again. In memory only.
 */
export const signingIn = reactive({ telphone: '', password: '', isAgreed: false })

/** The next person on this phone begins anew. */
export function forgetSigningIn(): void {
  Object.assign(signingIn, { telphone: '', password: '', isAgreed: false })
}
