import type { WechatScene } from '@/phone/wechat'

/** A choice of the share sheet. Without a scene it sends the page itself, as a link, to a chat. */
export interface ShareWay {
  name: string
  icon: 'weixin' | 'pengyouquan'
  scene?: WechatScene
}

export const TO_CHAT: ShareWay = { name: '分享到微信', icon: 'weixin', scene: 'WXSceneSession' }
export const TO_MOMENTS: ShareWay = { name: '分享到朋友圈', icon: 'pengyouquan', scene: 'WXSenceTimeline' }
export const AS_LINK: ShareWay = { name: '分享到微信', icon: 'weixin' }
