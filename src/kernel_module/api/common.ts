/** Requests that several features share. */
import { saveImageToAlbum } from '@/phone/album'
import { pay, type PaymentParams } from '@/phone/payment'
import { showToast } from '@/phone/screen'
import { settings } from '../common/settings'
import { $ajax, type UploadOptions } from '../tools/calls/ajax'
import { log } from '../tools/log'
import { currentUser } from '../tools/calls/session'
import { targetFields } from '../utils/links'
import { encodeBase64, formatTime, getCurPath, instantOf, validatenull } from '../utils/util'
import { downOss, getAction, postAction, postJson, underOverlay } from './api'
import { globel } from './globel'
import type { HistoryMessage } from './paths'

/** The current page for links to the H5 app, which expects Base64. */
export function getCurPathEncode(): { route: string; query: string } | undefined {
  const page = getCurPath()
  return page && { route: encodeBase64(page.route), query: encodeBase64(JSON.stringify(page.query)) }
}

interface SharedPage {
  route?: string
  query?: Record<string, unknown>
  from?: string
}

/** A link to a page, by default to the current one. To name what is shared as well, use `getShareUrl`. */
export function getSharePath({ route, query = {}, from = '' }: SharedPage = {}): string {
  const { ocode = '', handleUserId = '', id = '' } = currentUser()
  const page = route
    ? { route, query }
    : { route: '', ...getCurPath(), query: { ...query, ...getCurPath()?.query } }
  const target = targetFields(page)
  const sharer = `licenseCode=${ocode}&handleUserId=${handleUserId}&recommendId=${id}`
  return `pages/share/share?route=${target.route}&query=${target.query}&from=${from}&regType=16&${sharer}`
}

/** The fields of an order depend on the kind of purchase. */
export interface Order {
  productId: string
  stuCouponId?: string
  stuAddressId?: string
  collageId?: string
  isOriginal?: unknown
  shareStuId?: string
  ticketId?: string
  /** "0": free, "1": paid */
  isFree?: '0' | '1'
  orderType?: string
}

/** Places the order. The response contains the parameters for the payment service. */
export const getWeChatPay = (order: Order) =>
  underOverlay(postJson(globel.getWeChatPay, { ...order, payType: 'APP' }))

export const getTouTiaoPay = (order: Order) => underOverlay(postJson(globel.getToutiaoPay, order))

interface Payment {
  params?: PaymentParams | null
  success?: (result: unknown) => void
  fail?: (error: unknown) => void
}

export function requestPay({ params, success, fail }: Payment): void {
  if (validatenull(params)) showToast({ title: '支付请求参数有误' })
  else pay(params).then(success, fail)
}

export const getStuCouponList = (data?: object) => postAction(globel.getStuCouponList, data)

export const receiveCoupon = (data: object) => underOverlay(postAction(globel.receiveCoupon, data))

/** The gateway's copy of a message that the messaging service has already delivered. */
export interface MessageCopy {
  conversationId: string
  /** a code of `CHAT_TYPE` */
  sysType: string | number
  messBody: string
  /** the group or user that receives it */
  to: string
}

export const sendAdviceMessage = (copy: MessageCopy) => postAction(globel.sendAdviceMessage, copy)
export const sendClassesMessage = (copy: MessageCopy) => postAction(globel.sendClassesMessage, copy)
export const sendScheduleMessage = (copy: MessageCopy) => postAction(globel.sendScheduleMessage, copy)

export const getAdviceMessageList = (conversationId: string) =>
  postAction(globel.getAdviceMessageList, { conversationId })

export const getClassesMessageList = (conversationId: string) =>
  postAction(globel.getClassesMessageList, { conversationId })

/**
 * The messages of a class group or private chat before `lastTime`, or the newest if it is empty. Times have whole seconds,
 * so the page before may have ended in the middle of one. Therefore, this one includes that second again.
 */
export async function getConversationMessageList(
  type: string | undefined,
  partner: string,
  { userId = currentUser().id, lastTime = '', senders = '' } = {},
) {
  const ask = (before: string) =>
    type === 'GROUP'
      ? getAction(globel.groupMessageList, { groupId: partner, userId, type: senders, lastTime: before })
      : getAction(globel.singleMessageList, { receiverId: partner, senderId: userId, lastTime: before })
  if (!lastTime) return ask('')
  const isOlder = ({ sendTime }: HistoryMessage) => instantOf(sendTime) < instantOf(lastTime)
  const page = (await ask(formatTime(instantOf(lastTime) + 1000))) ?? []
  if (page.some(isOlder)) return page
  const older = (await ask(lastTime)) ?? []
  return [...older.filter(isOlder), ...page]
}

/** The same for a lesson's chat. */
export const getScheduleMessageList = (
  conversationId: string,
  page: { lastTime?: string | number; size?: number } = {},
) => postAction(globel.getScheduleMessageList, { ...page, conversationId }, { isSilent: true })

export interface UploadedFile {
  url: string
  fileName?: string
}

export const upload = <T = UploadedFile>(options: Omit<UploadOptions, 'url'> & { url?: string }) =>
  $ajax.upload<T>({ url: globel.upload, name: 'file', ...options })

/** If the user denies access, nothing is saved and no toast is shown. */
export async function saveImageToPhotosAlbum(address: string): Promise<void> {
  const { tempFilePath } = await downOss(address)
  try {
    await saveImageToAlbum(tempFilePath)
    showToast({ title: '保存成功' })
  } catch (error) {
    log.info('picture not saved', error)
  }
}

export interface WeixinSignature {
  appId: string
  times: string | number
  noncestr: string
  signature: string
}

/** The signature that WeChat's JS bridge needs for this URL, or undefined if the gateway has no endpoint for it. */
export const weixinConfig = async (data: { url: string }) =>
  settings.wechatSignature
    ? $ajax.get<WeixinSignature>({ url: settings.wechatSignature, data, withoutToken: true })
    : undefined

/** Identifies the user, and the consultant they want to talk to, to the hosted customer service. */
export function getUdesskIMParam(ownerId?: string, ownerGroupId?: string): string {
  const { id, email, telphone, userName, nickName, photo = '' } = currentUser()
  const customer = {
    customer_token: id,
    email: email || undefined,
    owner_id: ownerId || undefined,
    owner_group_id: ownerGroupId || undefined,
    description: telphone ? `手机号码：${telphone}` : undefined,
  }
  const name = userName || nickName || telphone || ''
  return `udesk|${name}|${photo}|customer^${JSON.stringify(customer)}|note^{}`
}
