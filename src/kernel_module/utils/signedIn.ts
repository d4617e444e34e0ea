import { $store } from '../store'
import { goToLogin } from './busUtils'

/** Wraps actions that need a learner's account: visitors get the login page instead. */
export const signedIn =
  <Args extends unknown[]>(act: (...args: Args) => unknown) =>
  (...args: Args): void =>
    void ($store.user.hasLogin ? act(...args) : goToLogin())
