import { usePageRecord } from '@/phone/pages'
import { showActionSheet } from '@/phone/screen'
import { hasShareSheet, type WechatScene } from '@/phone/wechat'
import { canSharePages, sharePage } from './sharePage'

const WAYS: [name: string, scene: WechatScene][] = [
  ['分享到微信', 'WXSceneSession'],
  ['分享到朋友圈', 'WXSenceTimeline'],
]

const chooseScene = async () => WAYS[await showActionSheet({ itemList: WAYS.map(([name]) => name) })]?.[1]

/**
 * Shares the current page as its `onShareAppMessage` describes it: `const sharePage = useSharePage()`. Asks for the
 * target unless `scene` is given or the phone's share sheet does.
 */
export function useSharePage() {
  const { hooks } = usePageRecord()

  return async function shareThisPage(scene?: WechatScene): Promise<void> {
    // Check this first: pages count a share as soon as they are asked to describe themselves.
    if (!canSharePages()) return
    const chosen = scene ?? (hasShareSheet() ? 'WXSceneSession' : await chooseScene())
    const content = chosen && hooks.run('share')
    if (content) await sharePage(content, chosen)
  }
}
