/** WeChat in the phone apps. */
import { CapacitorWechat } from '@capgo/capacitor-wechat'
import { CANCELLED, tellUser } from './errors'
import type { Wechat } from './native'
import { untilBack } from './untilBack'

/** Errors from before WeChat opens. iPhones have no codes. */
const NOT_OPENED = /not installed|not configured|failed to|invalid|missing/i
/** How long (ms) WeChat may take to answer after the user is back in the app. */
const ANSWER_TIME = 3000

/**
 * Returns whether WeChat is installed. Call it before the other functions. It starts WeChat's library, which may only
 * happen after the user has agreed to the privacy policy, so the library isn't configured in capacitor.config.ts.
 */
export async function startWechat(): Promise<boolean> {
  const { wechatAppId: appId, universalLink } = __SETTINGS__
  await CapacitorWechat.initialize({ appId, universalLink })
  return (await CapacitorWechat.isInstalled()).installed
}

let payments = 0

export const wechat: Wechat = {
  async pay({ params }) {
    const own = ++payments
    // The plugin refuses numbers.
    const text = (name: string) => String(params[name] ?? '')
    const order = {
      partnerId: text('partnerid'),
      prepayId: text('prepayid'),
      nonceStr: text('noncestr'),
      timeStamp: text('timestamp'),
      package: text('package'),
      sign: text('sign'),
    }
    await CapacitorWechat.sendPaymentRequest(order).catch((reason: { message?: string }) => {
      const { message = '' } = reason
      // iPhones also say "cancelled" of a payment that a newer one replaces. That one may have been paid.
      if (/cancelled/i.test(message) && own === payments)
        throw Object.assign(new Error(message), { code: CANCELLED })
      throw NOT_OPENED.test(message) ? tellUser('没有打开微信，请重试') : reason
    })
  },

  async wechatLogin() {
    const answer = CapacitorWechat.auth({ scope: 'snsapi_userinfo' })
    // WeChat doesn't answer if the user returns by the app switcher.
    const answered = await Promise.race([answer, untilBack(ANSWER_TIME)])
    if (!answered) throw new Error('WeChat did not answer.')
    return answered
  },

  openMiniProgram: ({ id, path }) => CapacitorWechat.openMiniProgram({ username: id, path }),
}
