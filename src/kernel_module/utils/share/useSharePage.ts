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
 * Shares the current page as its `onShareAppMessage` describes it: `const sharePage = useSharePage()`. Asks for the
 * target unless `scene` is given.
 */
export function useSharePage() {
  const { hooks } = usePageRecord()

  return async function sharePage(scene?: WechatScene): Promise<void> {
    // Check this first: pages count a share as soon as they are asked to describe themselves.
    if (!hasWechat()) return void tellNotHere(TO_WECHAT)
    const chosen = scene ?? WAYS[await showActionSheet({ itemList: WAYS.map(([name]) => name) })]?.[1]
    const content = chosen && hooks.run('share')
    // Cancelling in WeChat rejects, too, and is no error.
    if (content)
      await shareToWechat({ ...content, scene: chosen }).catch((error) => log.info('not shared', error))
  }
}
