/**
 * In a browser, the demonstration does here what otherwise a phone, WeChat and the payment service do. A release has none
 * of it: who asks for it there gets nothing, and the build leaves this folder out.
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
