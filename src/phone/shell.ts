/** Access to WeChat, the payment service and customer service. */
import { hasShell, isNative } from './device'
import type { Outside } from './native'
import { showToast } from './screen'
import { standIns } from './standIns'

/** Thrown when this device can't do something. A toast has already told the user. */
export class NotHere extends Error {
  override name = 'NotHere'
}

export const hasWechat = (): boolean => hasShell() || !!standIns()

export const TO_WECHAT = '分享到微信'

/** Shows a toast. `purpose` is what the user wanted to do, as part of its text. */
export function tellNotHere(purpose: string): NotHere {
  const title = isNative() ? `本应用暂不能${purpose}，请联系您的机构` : `网页版不能${purpose}，请使用手机应用`
  showToast({ title })
  return new NotHere(title)
}

/** Rejects, after a toast, if this device can't do it. */
export async function reach(purpose: string): Promise<{ shell: Outside }> {
  if (hasShell()) return import('./native')
  const others = standIns()
  if (others) return others.shell()
  throw tellNotHere(purpose)
}
