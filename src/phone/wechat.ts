/** WeChat, as far as it lives outside the app. A refusal or a failure rejects. */
import { bus } from './bus'
import { hasShell, isNative } from './device'
import { nativeUri } from './files'
import { reach, TO_WECHAT } from './shell'

/** A chat, or the user's moments. */
export type WechatScene = 'WXSceneSession' | 'WXSenceTimeline'

export interface WechatShare {
  /** moments when absent */
  scene?: WechatScene
  title?: string
  /** the card's picture, or what is shared itself when there is neither `path` nor `href` */
  imageUrl?: string
  /** page of the app that the card opens, with its query */
  path?: string
  /** web page that the card opens */
  href?: string
}

export interface WechatProfile {
  nickName: string
  avatarUrl: string
}

declare module './bus' {
  interface Events {
    share: [WechatShare]
  }
}

/** The one-time code with which the platform recognises the user. Only orders ask for it. */
export async function wechatLogin(): Promise<string> {
  const { shell } = await reach('下单')
  return (await shell.wechatLogin()).code
}

/** The user's name and picture in WeChat. */
export async function getWechatProfile(): Promise<WechatProfile> {
  const { shell } = await reach('使用微信资料')
  return shell.wechatProfile()
}

export async function shareToWechat(share: WechatShare): Promise<void> {
  const { shell } = await reach(TO_WECHAT)
  const { scene = 'WXSenceTimeline', title = '', imageUrl = '', path, href } = share
  bus.emit('share', share)
  const isOwnFile = isNative() && imageUrl && !/^https?:/.test(imageUrl)
  const picture = isOwnFile ? await nativeUri(imageUrl, 'picture.jpg') : imageUrl
  return shell.wechatShare({ toMoments: scene !== 'WXSceneSession', title, imageUrl: picture, path, href })
}

/** Opens a mini program at one of its pages. */
export async function openMiniProgram({ appId, path = '' }: { appId: string; path?: string }): Promise<void> {
  const { shell } = await reach('打开微信小程序')
  return shell.openMiniProgram({ appId, path })
}

/** A browser has no way into that conversation. */
export const hasCustomerService = hasShell

/** Opens the conversation with the school's customer service. `session` tells it who asks, and whom. */
export async function openCustomerService(session = ''): Promise<void> {
  const { shell } = await reach('联系客服')
  return shell.openCustomerService({ session })
}
