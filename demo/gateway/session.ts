/*
 * Signs learners in and maintains their account details. LOGIN picks a grant by grant_type; the
 * phone-based grants meet in signIn, which settles account and school, and session turns the
 * result into tokens and a user record. changeOrg, getAuthuser and GETUSERINFO build the same kind
 * of record and return just its user part. They recover the sign-in name through nameOf, since a
 * user may have no phone number.
 */
import { randomUUID } from 'node:crypto'
import { REG_TYPE } from '../../src/kernel_module/common/baseInfo'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, type Fields, gateway, raw } from '../lib/gateway'
import { tokenFor } from '../lib/sessions'
import type { Org } from '../school/orgs'
import type { User } from '../school/people'

/** The code in every text message. */
const CODE = '123456'

const CARD = String(REG_TYPE.card)

/**
 * The spread copies the user's fields at this moment, so later changes to the user appear only in
 * a newly built record.
 */
const session = (name: string, org: Org, user: User) => {
  const token = tokenFor(name, org)
  const record = {
    ...user,
    isTrial: flag(false),
    anonymous: flag(!!user.anonymous),
    registered: flag(user.registered),
    access_token: token,
    refresh_token: token,
    token,
  }
  // The lifetime is in seconds: 2,592,000 is 30 days of 86,400. Both user and student refer to the
  // same record.
  return {
    access_token: token,
    refresh_token: token,
    token_type: 'bearer',
    expires_in: 2_592_000,
    user: record,
    student: record,
  }
}

const grants: Record<string, (call: Call) => unknown> = {
  stu_app_anonymous: ({ headers, school }) => {
    const org = school.org(headers.ocode || headers.oid)
    // The random part gives each anonymous sign-in its own name, so visitors don't end up sharing
    // one user.
    const name = `visitor-${randomUUID()}`
    return session(name, org, school.user(name, org))
  },
  stu_app_password: (call) => {
    const { username, password, code } = call.body
    // Searches the existing accounts instead of calling school.account, so that an unknown number
    // is refused here. The text-message grant has no such check.
    const account = call.school.accounts.find(({ telphone }) => telphone === username)
    if (!account) return call.fail(0, '该手机号尚未注册')
    if (account.password !== password && code !== CODE) return call.fail(0, '手机号或密码错误')
    return signIn(call, username)
  },
  stu_app_sms: (call) => {
    if (call.body.code !== CODE) return call.fail(0, '验证码错误或已过期')
    return signIn(call, call.body.mobile)
  },
  stu_mp: (call) => signIn(call, call.body.telphone),
}

function signIn({ body, school, fail }: Call, telphone: string) {
  if (!/^1\d{10}$/.test(telphone)) return fail(0, '请输入正确的手机号')
  const wanted = body.orgCode || body.ocode || body.licenseCode || body.oid
  const account = school.account(telphone, wanted && school.org(wanted).ocode)
  // A school named in the request wins; otherwise the account's first school is used. The next
  // line adds the school to the account if it is not there yet, so repeated sign-ins create no
  // duplicates.
  const org = school.org(wanted || account.orgs[0])
  if (!account.orgs.includes(org.ocode)) account.orgs.push(org.ocode)
  const user = school.user(telphone, org)
  // The owner of the business card that led here becomes the user's consultant.
  if (body.regType === CARD) attach(user, body.handleUserId)
  return session(telphone, org, user)
}

/** Gives the user this consultant, if there is one. */
function attach(user: User, consultant?: string): void {
  if (consultant) user.virtualHandleUserId = consultant
}

const nameOf = (user: User, headers: Fields) => user.telphone || tokenName(headers)
/**
 * Cutting seven characters removes "Bearer ", and the second colon-separated field of the decoded
 * token is the name. Without a header, splitting the empty string gives one element, so index 1 is
 * undefined and the name becomes guest.
 */
const tokenName = ({ authorization = '' }: Fields) =>
  Buffer.from(authorization.slice(7), 'base64url').toString().split(':')[1] ?? 'guest'

/**
 * Callers ignore the result, so they depend on fail throwing to stop them when the code is wrong.
 */
const isCode = ({ body, fail }: Call) => body.code === CODE || fail(0, '验证码错误或已过期')

export default gateway({
  getUserTypes: ({ user }) => ({ userTypes: user.isTeacher ? ['0', '2'] : ['0'] }),
  // An unknown grant_type falls back to a function that fails, so there is something to call in
  // both cases.
  LOGIN: (call) => raw((grants[call.body.grant_type] ?? (() => call.fail(0, '不支持的登录方式')))(call)),
  sendPhoneCode: ({ body, fail }) => (/^1\d{10}$/.test(body.mobile) ? null : fail(0, '请输入正确的手机号')),
  changeOrg: ({ body, headers, school, user, fail }) => {
    const org = school.org(body.oid)
    if (!user.busOptions.some(({ oid }) => oid === org.oid)) return fail(0, '您还不是该机构的学员')
    const moved = school.user(nameOf(user, headers), org)
    attach(moved, body.handleUserId)
    return session(moved.telphone, org, moved).user
  },
  getAuthuser: ({ headers, user, org }) => session(nameOf(user, headers), org, user).user,
  GETUSERINFO: ({ headers, user, org }) => session(nameOf(user, headers), org, user).user,

  webResign: (call) => {
    const { telphone, pass, nickName, ocode } = call.body
    isCode(call)
    if (call.school.accounts.some((account) => account.telphone === telphone))
      return call.fail(0, '该手机号已注册，请直接登录')
    const account = call.school.account(telphone, call.school.org(ocode || call.headers.ocode).ocode)
    Object.assign(account, { password: pass, nickName: nickName || account.nickName })
    return flag(true)
  },
  checkMobileSmsCode: ({ body }) => flag(body.code === CODE),
  validatePass: (call) => {
    const account = call.school.accounts.find(({ telphone }) => telphone === call.body.telphone)
    if (!account) return call.fail(0, '该手机号尚未注册')
    isCode(call)
    account.password = call.body.pass
    return null
  },

  MODIFYPASS: ({ body, user, school, fail }) => {
    if (user.anonymous) return fail(0, '请先登录')
    if (!body.pass) return fail(0, '请输入密码')
    school.account(user.telphone).password = body.pass
    return null
  },
  MODIFYWEIXINUSERINFO: ({ body, user, school }) => {
    if (body.nickName) school.change(user, { nickName: body.nickName })
    if (body.photo) school.change(user, { photo: body.photo })
    if (body.code) user.openId = `openid-${user.id}`
    return user.openId
  },
})
