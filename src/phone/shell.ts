/** Access to WeChat, which only phone apps have. */
import { hasPlugin, isNative } from './device'
import type { Wechat } from './native'
import { showToast } from './screen'
import { standIns } from './standIns'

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

/** Rejects, after a toast, if this device can't do it or has no WeChat. */
export async function reach(purpose: string): Promise<Wechat> {
  const others = standIns()
  if (others) return (await others.shell()).shell
  if (!hasPlugin('CapacitorWechat')) throw tellNotHere(purpose)
  const { startWechat, wechat } = await import('./wechatPlugin')
  const isInstalled = await startWechat().catch((error: unknown) => {
    console.error('WeChat does not start', error)
    throw tellNotHere(purpose)
  })
  if (!isInstalled) throw tellUser(`请先安装微信，才能${purpose}`)
  return wechat
}
