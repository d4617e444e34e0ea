/**
 * WeChat's functions for the app as a web page inside WeChat. Call `initJssdk` once per page before the others. Outside
 * WeChat, they do nothing. Import this module dynamically.
 */
import { isWechat } from '@/phone/device'
import { getCurPathEncode, weixinConfig } from '../api/common'
import { log } from '../tools/log'
import { dedupe } from '../tools/dedupe'
import { config } from './config'
import { settings } from './settings'

type Answered<Answer> = { success?: (answer: Answer) => void; cancel?: () => void }
type Ask<Answer, Options = unknown> = (options: Options & Answered<Answer>) => void

export interface ShareCard {
  title?: string
  desc?: string
  link?: string
  imgUrl?: string
}

interface Recording {
  localId: string
}

interface Bridge {
  config(options: object): void
  ready(then: () => void): void
  hideMenuItems(options: { menuList: string[] }): void
  updateAppMessageShareData: Ask<unknown, ShareCard>
  updateTimelineShareData: Ask<unknown, ShareCard>
  onMenuShareTimeline: Ask<unknown, ShareCard>
  onMenuShareAppMessage: Ask<unknown, ShareCard>
  chooseWXPay: Ask<unknown>
  chooseImage: Ask<{ localIds: string[] }, Record<'sizeType' | 'sourceType', string[]> & { count: number }>
  uploadImage: Ask<{ serverId: string }, Recording & { isShowProgressTips: 1 }>
  startRecord(): void
  stopRecord: Ask<Recording>
  uploadVoice: Ask<{ serverId: string }, Recording & { isShowProgressTips: 1 }>
  translateVoice: Ask<unknown, Recording & { isShowProgressTips: 1 }>
}

declare global {
  interface Window {
    /** set by WeChat's script */
    wx?: Bridge
  }
}

const FUNCTIONS = [
  'checkJsApi',
  'hideMenuItems',
  'updateAppMessageShareData',
  'updateTimelineShareData',
  'chooseWXPay',
  'startRecord',
  'stopRecord',
  'onVoiceRecordEnd',
  'uploadVoice',
  'translateVoice',
  'onMenuShareTimeline',
  'onMenuShareAppMessage',
]

/** Menu items that would open the page outside WeChat, or share it without the sharer's data. */
const HIDDEN = [
  'share:QZone',
  'share:qq',
  'copyUrl',
  'readMode',
  'share:email',
  'openWithQQBrowser',
  'originPage',
].map((name) => `menuItem:${name}`)

/** WeChat signs the URL without its hash. */
const pageAddress = () => location.href.split('#')[0]

/**
 * Gives the bridge at once if the script has already set `window.wx`. Without an address for the
 * script in the settings it gives `undefined`, which the callers skip with `?.`. A failed download
 * rejects: `withBridge` logs that, while `initJssdk` passes it on to its caller.
 */
const loadBridge = dedupe(async (): Promise<Bridge | undefined> => {
  if (window.wx || !settings.wechatBridge) return window.wx
  const script = document.createElement('script')
  script.src = settings.wechatBridge
  await new Promise((resolve, reject) => {
    script.addEventListener('load', resolve)
    script.addEventListener('error', reject)
    document.head.append(script)
  })
  return window.wx
})

/** Wraps a function that needs the bridge: it runs once that is ready, and only inside WeChat. */
const withBridge =
  <Args extends unknown[]>(act: (bridge: Bridge, ...args: Args) => void) =>
  async (...args: Args): Promise<void> => {
    if (!isWechat()) return
    const bridge = await loadBridge().catch((error) => log.warn('no bridge to WeChat', error))
    // WeChat runs what is passed to `ready` once it has checked the `config` from `initJssdk`, so
    // a call made earlier waits. The returned promise doesn't wait for `act` or for WeChat's
    // answer; results come only through the callbacks.
    bridge?.ready(() => act(bridge, ...args))
  }

/**
 * The signature holds only for the address that was sent, so that must be the page's own. It is
 * fetched before the script, so a refused request ends here without loading anything from WeChat.
 */
async function initJssdk(): Promise<void> {
  // A toast has shown the gateway's reason already.
  const signed = await weixinConfig({ url: pageAddress() }).catch(() => undefined)
  if (!signed) return
  const { appId, times: timestamp, noncestr: nonceStr, signature } = signed
  const bridge = await loadBridge()
  bridge?.config({ debug: false, appId, timestamp, nonceStr, signature, jsApiList: FUNCTIONS })
}

/** A link to the current page through the share page. */
function ownLink(): string {
  // Both values are encoded because they become parameters of the share page: a query `id=7&tab=2`
  // turns into `id%3D7%26tab%3D2`, so its `&` can't end the parameter early.
  const { route = '', query = '' } = getCurPathEncode() ?? {}
  const [packedRoute, packedQuery] = [route, query].map(encodeURIComponent)
  return `${pageAddress()}#/pages/share/share?route=${packedRoute}&query=${packedQuery}`
}

const share = withBridge((bridge, { title = '', desc = '', link, imgUrl }: ShareCard, done?: () => void) => {
  // An empty link or image falls back just like a missing one, because of `||`. The defaults of
  // `title` and `desc` replace only `undefined`.
  const card = {
    title,
    desc,
    link: link || ownLink(),
    imgUrl: imgUrl || `${config.staticSrc}/static/imgs/logo/vrd/ic_logo.png`,
    success: () => {},
    cancel: () => {},
  }
  bridge.hideMenuItems({ menuList: HIDDEN })
  // The same card is set through the newer `update…` functions and the older `onMenuShare…` ones,
  // for chats and for the timeline, so that it applies whichever of them the client supports.
  bridge.updateAppMessageShareData(card)
  bridge.onMenuShareTimeline(card)
  bridge.updateTimelineShareData(card)
  bridge.onMenuShareAppMessage(card)
  // Runs as soon as the card is set, and says nothing about whether the user shares the page.
  done?.()
})

const TIPS = { isShowProgressTips: 1 } as const

/**
 * The ids form a chain: `chooseImage` or `stopRecord` hands over a `localId`, and `uploadImage` or
 * `uploadVoice` turns it into a `serverId`. A recording therefore goes from `startRecord` to
 * `stopRecord`, and then to `uploadVoice` or `translateVoice`. Only success callbacks are passed
 * to WeChat, so a caller isn't told when the user cancels.
 */
export const wechat = {
  isWechat,
  initJssdk,
  share,
  chooseWXPay: withBridge((bridge, payment: object, success: (answer: unknown) => void) =>
    bridge.chooseWXPay({ ...payment, success }),
  ),
  chooseImage: withBridge((bridge, _options: unknown, done: (localIds: string[]) => void) =>
    bridge.chooseImage({
      count: 1,
      sizeType: ['original', 'compressed'],
      sourceType: ['album', 'camera'],
      success: ({ localIds }) => done(localIds),
    }),
  ),
  uploadImage: withBridge((bridge, { localId }: Recording, done: (serverId: string) => void) =>
    bridge.uploadImage({ localId, ...TIPS, success: ({ serverId }) => done(serverId) }),
  ),
  startRecord: withBridge((bridge) => bridge.startRecord()),
  stopRecord: withBridge((bridge, done: (localId: string) => void) =>
    bridge.stopRecord({ success: ({ localId }) => done(localId) }),
  ),
  uploadVoice: withBridge((bridge, { localId }: Recording, done: (serverId: string) => void) =>
    bridge.uploadVoice({ localId, ...TIPS, success: ({ serverId }) => done(serverId) }),
  ),
  translateVoice: withBridge((bridge, { localId }: Recording, success: (answer: unknown) => void) =>
    bridge.translateVoice({ localId, ...TIPS, success }),
  ),
}
