/** What users do in other apps, mostly in WeChat. The functions reject if the user refuses or something fails. */
import { bus } from './bus'
import { getSystemInfoSync, hasPlugin, isNative, isWechat } from './device'
import { tellNotHere } from './errors'
import { fileAddress, nativeUri, readFile } from './files'
import { reachWechat } from './reachWechat'
import { standIns } from './standIns'

/** A chat, or the user's Moments. */
export type WechatScene = 'WXSceneSession' | 'WXSenceTimeline'

export interface WechatShare {
  /** Moments by default. Only the demonstration uses it: in a share sheet, the user chooses. */
  scene?: WechatScene
  title?: string
  /** the picture above a link; without a link, only the picture is shared */
  imageUrl?: string
  /** the app's page that the link opens, with its query */
  path?: string
  /** the web address of that page */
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
export const wechatLogin = async (): Promise<string> => (await (await reachWechat('下单')).wechatLogin()).code

/** Whether the app can read the user's name from WeChat. Phone apps can't. */
export const hasWechatProfile = (): boolean => !!standIns()

export async function getWechatProfile(): Promise<WechatProfile> {
  const { shell } = (await standIns()?.shell()) ?? {}
  if (!shell) throw tellNotHere('使用微信资料')
  return shell.wechatProfile()
}

const PICTURE = 'picture.jpg'

/** In WeChat's own browser, users share with its menu or by a long press. */
const canBrowserShare = (data: ShareData) => !isWechat() && !!navigator.canShare?.(data)

export const canShareLinks = (): boolean =>
  !!standIns() || isNative() || canBrowserShare({ url: location.href })

export const canSharePictures = (): boolean =>
  !!standIns() || isNative() || canBrowserShare({ files: [new File([], PICTURE, { type: 'image/jpeg' })] })

/** Phones and browsers have a share sheet, in which users choose WeChat and the recipient. */
export const hasShareSheet = (): boolean => !standIns()

/** Browsers only open the sheet within a few seconds after a tap, so the picture must be in memory already. */
async function openShareSheet({ title = '', imageUrl = '', href }: WechatShare): Promise<void> {
  // iPhones don't offer WeChat for a text with a link.
  const isApple = getSystemInfoSync().platform === 'ios'
  const link = href && { title, url: href, ...(!isApple && { text: title }) }
  if (!isNative()) {
    if (link) return navigator.share(link)
    const picture = await readFile(imageUrl)
    return navigator.share({ files: [new File([picture], PICTURE, { type: picture.type })] })
  }
  const { Share } = await import('@capacitor/share')
  await Share.share({ dialogTitle: '分享', ...(link || { files: [await nativeUri(imageUrl, PICTURE)] }) })
}

/** Shares a link or a picture. Check `canShareLinks` or `canSharePictures` before. */
export async function shareToWechat(share: WechatShare): Promise<void> {
  bus.emit('share', share)
  const others = standIns()
  if (!others) return openShareSheet(share)
  const { shell } = await others.shell()
  const { scene, title = '', imageUrl = '', path } = share
  const toMoments = scene !== 'WXSceneSession'
  return shell.wechatShare({ toMoments, title, imageUrl: await fileAddress(imageUrl), path })
}

export async function openMiniProgram({ id, path = '' }: { id: string; path?: string }): Promise<void> {
  await (await reachWechat('打开微信小程序')).openMiniProgram({ id, path })
}

/** Browsers can't open that chat, and phone apps need a plugin for it. */
export const hasCustomerService = (): boolean => hasPlugin('Shell')

/** Opens the chat with the school's customer service. `session` identifies the learner and their consultant. */
export async function openCustomerService(session = ''): Promise<void> {
  const { shell } = await import('./native')
  return shell.openCustomerService({ session })
}
