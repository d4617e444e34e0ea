import type { ConsultantField } from '@/kernel_module/utils/share/sharer'
import { GROUP_RULES, HELP_RULES, type RulesSection } from '../record/rules'

/**
 * The texts and rules that differ between the three kinds of help: lowering a price, refunding a group's leader, or
 * collecting likes.
 */
export interface HelpTexts {
  /** the learner's request, on their page */
  headline: string
  /** title of a shared link, around the product's name */
  request: string
  /** the request on the poster */
  call: string
  priceLabel: string
  succeeded: string
  failed: string
  /** button texts */
  invite: string
  /** the invite button's name in analytics */
  inviteName?: string
  inviteOthers: string
  help: string
  hasHelped: string
  complete: string
  /** toast after a friend has helped */
  thanks: string
  helpers: string
  /** before each friend's contribution */
  sign: string
  rulesTitle: string
  rules: RulesSection[]
  /** reaching the target brings a refund, not a course */
  paysBack?: boolean
  /** fields of the user's record that can name their consultant, in this order */
  consultants: ConsultantField[]
}

export const BARGAIN: HelpTexts = {
  headline: '快来邀请好友助力自己吧',
  request: '真的很赞，快来帮我助力吧！',
  call: '快来帮我助力一下',
  priceLabel: '商品价格：',
  succeeded: '恭喜您！助力好友成功',
  failed: '很遗憾！助力好友失败',
  invite: '邀请好友来助力',
  inviteName: 'friendsHelpInvite',
  inviteOthers: '邀请好友帮团长助力',
  help: '帮好友助力一下',
  hasHelped: '已帮好友助力',
  complete: '该团已助力成功',
  thanks: '助力成功',
  helpers: '助力记录',
  sign: '',
  rulesTitle: '助力规则',
  rules: HELP_RULES,
  consultants: ['studentHandleUserId', 'virtualHandleUserId', 'handleUserId'],
}

export const LEADER: HelpTexts = {
  ...BARGAIN,
  paysBack: true,
  inviteName: undefined,
  succeeded: '恭喜您！助力团长成功',
  failed: '很遗憾！助力团长失败',
  help: '帮团长助力一下',
  hasHelped: '已帮团长助力',
  rulesTitle: '拼团规则',
  rules: GROUP_RULES,
  consultants: ['virtualHandleUserId', 'studentHandleUserId', 'handleUserId'],
}

export const LIKES: HelpTexts = {
  ...BARGAIN,
  headline: '快来邀请好友给自己点赞吧',
  request: '真的很赞，快来帮我点赞吧！',
  call: '快来帮我点赞一下',
  invite: '邀请好友来点赞',
  inviteOthers: '邀请好友帮团长点赞',
  help: '帮好友点赞一下',
  hasHelped: '已帮好友点赞',
  complete: '该团已集赞成功',
  thanks: '集赞成功',
  helpers: '点赞记录',
  sign: '+',
}
