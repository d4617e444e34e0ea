import type { WechatScene } from '@/phone/wechat'

/** A choice in the share sheet. Without a scene, it sends a link to the page itself to a chat. */
export interface ShareWay {
  name: string
  /** path below "imgs" on the static host */
  icon: string
  scene?: WechatScene
}

export const TO_CHAT: ShareWay = { name: '分享到微信', icon: 'norvet-poster/weixin', scene: 'WXSceneSession' }
export const TO_MOMENTS: ShareWay = {
  name: '分享到朋友圈',
  icon: 'norvet-poster/pengyouquan',
  scene: 'WXSenceTimeline',
}
export const AS_LINK: ShareWay = { name: '分享到微信', icon: 'norvet-poster/weixin' }
