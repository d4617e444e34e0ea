/**
 * In a browser, the demonstration replaces what a phone, WeChat and the payment service do. In a release this is
 * undefined, and the build leaves this folder out.
 */
import { isNative } from '../device'
import { noteHandedOut } from './handedOut'
import { startPush } from './push'

export const standIns = () =>
  import.meta.env.MODE === 'production' || isNative()
    ? undefined
    : {
        startPush,
        noteHandedOut,
        shell: () => import('./shell'),
        permissions: () => import('./permissions'),
        madeSound: () => import('./madeSound'),
      }
