import { usePageRecord } from '@/phone/pages'
import { showActionSheet } from '@/phone/screen'
import { hasWechat, TO_WECHAT, tellNotHere } from '@/phone/shell'
import { shareToWechat, type WechatScene } from '@/phone/wechat'
import { log } from '../../tools/log'

const WAYS: [name: string, scene: WechatScene][] = [
  ['分享到微信', 'WXSceneSession'],
  ['分享到朋友圈', 'WXSenceTimeline'],
]

/**
 * Shares the page as it describes itself (`onShareAppMessage`): `const sharePage = useSharePage()` in its setup.
 * Asks where to, unless the scene is given.
 */
export function useSharePage() {
  const { hooks } = usePageRecord()

  return async function sharePage(scene?: WechatScene): Promise<void> {
    // Pages count that they are shared as soon as they are asked what they say of themselves.
    if (!hasWechat()) return void tellNotHere(TO_WECHAT)
    const chosen = scene ?? WAYS[await showActionSheet({ itemList: WAYS.map(([name]) => name) })]?.[1]
    const content = chosen && hooks.run('share')
    // Who changes their mind in WeChat has not met an error.
    if (content)
      await shareToWechat({ ...content, scene: chosen }).catch((error) => log.info('not shared', error))
  }
}
