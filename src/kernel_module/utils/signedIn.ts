import { $store } from '../store'
import { goToLogin } from './busUtils'

/** For taps that do something in the learner's name: whoever has not given one is asked to sign in, and no more. */
export const signedIn =
  <Args extends unknown[]>(act: (...args: Args) => unknown) =>
  (...args: Args): void =>
    void ($store.user.hasLogin ? act(...args) : goToLogin())
