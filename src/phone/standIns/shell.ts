/*
 * Acts out WeChat and payments in the browser with sheets, whose answers decide how each call
 * ends. A sheet closed without an answer counts as a refusal when paying, logging in, reading the
 * profile or sharing, and the call then rejects. `openMiniProgram` only informs the user, so it
 * resolves however its sheet closes.
 */
import { request } from '../http'
import type { Wechat } from '../native'
import { openAddress } from '../pages'
import { openSheet } from '../sheets/openSheet'
import { noteHandedOut } from './handedOut'

/** The avatar of the demonstration's WeChat user. */
const FACE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="120" height="120">' +
    '<path fill="#cfe3d4" d="M0 0h120v120H0z"/>' +
    '<path fill="#3f8f5b" d="M12 120c3-26 20-36 48-36s45 10 48 36z"/>' +
    '<circle cx="60" cy="52" r="26" fill="#f7d3b5"/>' +
    '<path fill="#3b2f2a" d="M33 52c-2-24 12-33 27-33s29 9 27 33c-7-5-11-12-13-17-12 6-30 5-41 17z"/></svg>',
)}`

const askSheet = () => import('../sheets/ask-sheet.vue')

async function confirmInBrowser(title: string, text: string, agree: string): Promise<void> {
  const answer = await openSheet(askSheet, { title, text, actions: [agree, '取消'] })
  // Closing the sheet gives undefined, which ends here just like a tap on "取消".
  if (answer !== agree) throw new Error(`${title}: refused`)
}

interface Outside extends Wechat {
  wechatProfile(): Promise<{ nickName: string; avatarUrl: string }>
  /** Shares a link to the app's page `path`. Without it, only the picture. */
  wechatShare(share: { toMoments: boolean; title: string; imageUrl: string; path?: string }): Promise<void>
}

export const shell: Outside = {
  /**
   * If the backend accepts demonstration payments, the parameters contain a `notifyUrl`, which is called as the payment
   * service would call it. `amount` and `subject` are shown if present.
   */
  async pay({ params: { notifyUrl, amount, subject } }) {
    // Absent values stay undefined, because `Number` would turn them into NaN and `String` into
    // the text "undefined".
    const isPaid = await openSheet(() => import('./payment-sheet.vue'), {
      amount: amount === undefined ? undefined : Number(amount),
      subject: subject === undefined ? undefined : String(subject),
      canPay: typeof notifyUrl === 'string',
    })
    // The `code` tells a cancelled payment from one the backend rejected, whose error has none.
    if (!isPaid) throw Object.assign(new Error('The user cancelled the payment.'), { code: 'CANCELLED' })
    // The cast relies on the sheet not reporting a payment while `canPay` is false.
    const { statusCode } = await request({ url: notifyUrl as string, method: 'POST', data: {} })
    if (statusCode !== 200) throw new Error('The backend did not accept the payment.')
    return {}
  },

  async wechatLogin() {
    await confirmInBrowser('微信登录', '允许用微信身份登录？', '允许')
    return { code: `browser-${Date.now()}` }
  },

  async wechatProfile() {
    await confirmInBrowser('微信授权', '允许使用你的微信昵称和头像？', '允许')
    return { nickName: '微信用户', avatarUrl: FACE }
  },

  async wechatShare({ toMoments, title, imageUrl, path }) {
    const scene = toMoments ? 'WXSenceTimeline' : 'WXSceneSession'
    // Noted before the sheet opens, so a share that the user then cancels is listed too. The entry
    // is added at once, and only copying the picture takes longer, so nothing waits for it.
    void noteHandedOut({ scene, picture: imageUrl, link: path })
    const answer = await openSheet(() => import('./share-sheet.vue'), {
      toMoments,
      title,
      imageUrl,
      link: path ?? '',
    })
    if (!answer) throw new Error('The user did not share.')
    // Any other answer also counts as shared. "open" goes on to the card's page, and does nothing
    // more if only a picture was shared.
    if (answer === 'open' && path) openAddress(path)
  },

  async openMiniProgram({ id, path }) {
    await openSheet(askSheet, {
      title: '打开微信小程序',
      text: '手机上会在微信里打开',
      facts: [
        ['小程序', id],
        ['页面', path || '首页'],
      ],
      actions: ['知道了'],
    })
  },
}
