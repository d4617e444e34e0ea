/** WeChat, as far as it lives outside the app. A refusal or a failure rejects. */
import { bus } from './bus'
import { isNative } from './device'
import { fileAddress, nativeUri } from './files'
import { noteHandedOut } from './handedOut'
import { openAddress } from './pages'
import { openSheet } from './sheets/openSheet'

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

/** Who has no picture of their own: head and shoulders. */
const FACE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="120" height="120">' +
    '<path fill="#cfe3d4" d="M0 0h120v120H0z"/>' +
    '<path fill="#3f8f5b" d="M12 120c3-26 20-36 48-36s45 10 48 36z"/>' +
    '<circle cx="60" cy="52" r="26" fill="#f7d3b5"/>' +
    '<path fill="#3b2f2a" d="M33 52c-2-24 12-33 27-33s29 9 27 33c-7-5-11-12-13-17-12 6-30 5-41 17z"/></svg>',
)}`

async function confirmInBrowser(title: string, text: string, agree: string): Promise<void> {
  const ask = () => import('./sheets/ask-sheet.vue')
  const answer = await openSheet(ask, { title, text, actions: [agree, '取消'] })
  if (answer !== agree) throw new Error(`${title}: refused`)
}

/** The one-time code with which the platform recognises the user. */
export async function wechatLogin(): Promise<string> {
  if (isNative()) {
    const { shell } = await import('./native')
    return (await shell.wechatLogin()).code
  }
  await confirmInBrowser('微信登录', '允许用微信身份登录？', '允许')
  return `browser-${Date.now()}`
}

/** The user's name and picture in WeChat. */
export async function getWechatProfile(): Promise<WechatProfile> {
  if (isNative()) {
    const { shell } = await import('./native')
    return shell.wechatProfile()
  }
  await confirmInBrowser('微信授权', '允许使用你的微信昵称和头像？', '允许')
  return { nickName: '微信用户', avatarUrl: FACE }
}

export async function shareToWechat(share: WechatShare): Promise<void> {
  const { scene = 'WXSenceTimeline', title = '', imageUrl = '', path, href } = share
  const toMoments = scene !== 'WXSceneSession'
  bus.emit('share', share)
  if (isNative()) {
    const { shell } = await import('./native')
    const picture =
      imageUrl && !/^https?:/.test(imageUrl) ? await nativeUri(imageUrl, 'picture.jpg') : imageUrl
    return shell.wechatShare({ toMoments, title, imageUrl: picture, path, href })
  }
  const picture = await fileAddress(imageUrl)
  void noteHandedOut({ scene, picture, link: path ?? href })
  const answer = await openSheet(() => import('./sheets/share-sheet.vue'), {
    toMoments,
    title,
    imageUrl: picture,
    link: path ?? href ?? '',
    isPage: path !== undefined,
  })
  if (!answer) throw new Error('The user did not share.')
  if (answer === 'open' && path) openAddress(path)
  if (answer === 'open' && !path && href) window.open(href, '_blank', 'noopener')
}

/** Opens a mini program at one of its pages. */
export async function openMiniProgram({ appId, path = '' }: { appId: string; path?: string }): Promise<void> {
  if (isNative()) {
    const { shell } = await import('./native')
    return shell.openMiniProgram({ appId, path })
  }
  await openSheet(() => import('./sheets/ask-sheet.vue'), {
    title: '打开微信小程序',
    text: '手机上会在微信里打开',
    facts: [
      ['小程序', appId],
      ['页面', path || '首页'],
    ],
    actions: ['知道了'],
  })
}

/** A browser has no way into that conversation. */
export const hasCustomerService = isNative

/** Opens the conversation with the school's customer service. `session` tells it who asks, and whom. */
export async function openCustomerService(session = ''): Promise<void> {
  if (isNative()) {
    const { shell } = await import('./native')
    return shell.openCustomerService({ session })
  }
  await openSheet(() => import('./sheets/ask-sheet.vue'), {
    title: '联系客服',
    text: '手机上会在这里打开与老师的对话',
    actions: ['知道了'],
  })
}
