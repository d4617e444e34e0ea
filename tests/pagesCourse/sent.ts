/*
 * Describes five submissions as data, from opening the page to the text that confirms the result.
 * An entry names how to open the page, what to send and at which path, and what the learner reads
 * afterwards. Some add a user, a form to fill in, or other texts for a lost response and for a
 * later look.
 */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { globel, type App } from '../support/app'
import { appealBy, productNamed } from '../support/school'
import type { Sent } from '../support/sent'

const openAddresses = (app: App) => app.open($mRoutesConfig.SHOPADDRESS)
/**
 * Holds characters with a meaning in addresses and queries, so it reads back unchanged only if it
 * is encoded properly on the way.
 */
const street = 'A&B 座 #7，100% 有人收'

/** Submissions from these pages. */
export const sent: Record<string, Sent> = {
  'an order for a free product': {
    as: 'learner2',
    open: (app) => app.open($mRoutesConfig.DISTRIBUTION, { id: productNamed('七步洗手公开课').id }),
    send: '激活课程',
    path: globel.getWeChatPay,
    reads: '激活成功',
    readsAgain: '前往学习中心',
  },
  "help for a friend's discount": {
    as: 'learner2',
    open: (app) =>
      app.open('/pagesCourse/pages/friendsHelp/friendsHelpDetails', {
        activityId: appealBy('林知夏', '护理英语晨读营'),
      }),
    send: '帮好友助力一下',
    path: globel.addHelp,
    reads: '已帮好友助力',
    readsAgain: '已帮好友助力',
  },
  "a buyer's request to join the group chat": {
    open: (app) => app.open($mRoutesConfig.shopSuccess, { wxAddGroup: '1' }),
    send: '去回复',
    path: globel.addMessageOfProduct,
    reads: '已发送入群申请',
    readsWhenLost: '没有收到结果，请再试一次',
    readsAgain: '去回复',
  },
  'a new address': {
    open: async (app) => {
      await openAddresses(app)
      await app.top.getByRole('button', { name: '手动添加' }).click()
    },
    fill: async (app) => {
      await app.top.getByPlaceholder('请填写收货人').fill('沈妈妈')
      await app.top.getByPlaceholder('请填写手机号码').fill('13912345678')
      await app.top.getByRole('button', { name: /所在地区/ }).click()
      // The region picker must have loaded its names before it is confirmed, or there would be
      // nothing to choose.
      await app.text('西湖区').waitFor()
      await app.top.getByRole('button', { name: /确定|确认|完成/ }).click()
      await app.top.getByPlaceholder('街道、门牌号、楼层房间').fill(street)
    },
    send: '提交',
    path: globel.addStuAddress,
    reads: street,
  },
  'the removal of an address': {
    open: openAddresses,
    // Several addresses have a button of this name, so a function picks the first. The pattern for
    // the later look matches only if 文三路 occurs nowhere, even across line breaks.
    send: (app) => app.top.getByRole('button', { name: '删除' }).first().click(),
    path: globel.delStuAddress,
    reads: '删除成功',
    // The list shows it by itself: the address is gone.
    readsAgain: /^(?!.*文三路)/s,
  },
}
