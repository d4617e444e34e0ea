/** WeChat functions outside the app. They reject if the user refuses or something fails. */
import { bus } from './bus'
import { hasShell, isNative } from './device'
import { fileAddress, nativeUri } from './files'
import { reach, TO_WECHAT } from './shell'

/** A chat, or the user's Moments. */
export type WechatScene = 'WXSceneSession' | 'WXSenceTimeline'

export interface WechatShare {
  /** Moments by default */
  scene?: WechatScene
  title?: string
  /** the card's picture; without `path` and `href`, only the picture is shared */
  imageUrl?: string
  /** the app's page that the card opens, with its query */
  path?: string
  /** the web page that the card opens */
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

/** A one-time code by which the backend identifies the user in WeChat. Only orders need it. */
export async function wechatLogin(): Promise<string> {
  const { shell } = await reach('下单')
  return (await shell.wechatLogin()).code
}

export async function getWechatProfile(): Promise<WechatProfile> {
  const { shell } = await reach('使用微信资料')
  return shell.wechatProfile()
}

export async function shareToWechat(share: WechatShare): Promise<void> {
  const { shell } = await reach(TO_WECHAT)
  const { scene = 'WXSenceTimeline', title = '', imageUrl = '', path, href } = share
  bus.emit('share', share)
  const isOwnFile = isNative() && imageUrl && !/^https?:/.test(imageUrl)
  const picture = isOwnFile ? await nativeUri(imageUrl, 'picture.jpg') : await fileAddress(imageUrl)
  return shell.wechatShare({ toMoments: scene !== 'WXSceneSession', title, imageUrl: picture, path, href })
}

export async function openMiniProgram({ appId, path = '' }: { appId: string; path?: string }): Promise<void> {
  const { shell } = await reach('打开微信小程序')
  return shell.openMiniProgram({ appId, path })
}

/** Browsers can't open that chat. */
export const hasCustomerService = hasShell

/** Opens the chat with the school's customer service. `session` identifies the learner and their consultant. */
export async function openCustomerService(session = ''): Promise<void> {
  const { shell } = await reach('联系客服')
  return shell.openCustomerService({ session })
}
