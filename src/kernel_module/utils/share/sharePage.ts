/** Pages are shared as links to the web app, which opens them. */
import { tellNotHere } from '@/phone/errors'
import { browserAddress, parseAddress, type ShareContent } from '@/phone/pages'
import { canShareLinks, shareToWechat, type WechatScene } from '@/phone/wechat'
import { log } from '../../tools/log'
import { webApp } from '../links'

/** Whether this device can share pages. If not, a toast says so. */
export function canSharePages(): boolean {
  const isPossible = canShareLinks() && !!webApp()
  if (!isPossible) tellNotHere('分享页面')
  return isPossible
}

/** Call `canSharePages` before. */
export async function sharePage(page: ShareContent, scene: WechatScene): Promise<void> {
  const { route, options } = parseAddress(page.path ?? '')
  const href = webApp() + browserAddress(route, options)
  // Cancelling rejects, too, and is no error.
  await shareToWechat({ ...page, scene, href }).catch((error) => log.info('not shared', error))
}
