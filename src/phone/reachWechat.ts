/** Access to WeChat, which only phone apps have. The demonstration replaces it. */
import { hasPlugin } from './device'
import { tellNotHere, tellUser } from './errors'
import type { Wechat } from './native'
import { standIns } from './standIns'

/** Rejects, after a toast, if this device can't do it or has no WeChat. */
export async function reachWechat(purpose: string): Promise<Wechat> {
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
