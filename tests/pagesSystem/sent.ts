/*
 * Describes how submissions are made from these pages, one record for each: who signs in, how the
 * page is opened and filled in, what sends the form, and which backend path receives it. A record
 * also holds what the user must read afterwards, with separate texts where a lost response or a
 * second attempt reads differently. Steps and expectations that need more than a label or a text
 * are functions of the app. They keep no state between them, so a step such as filling in the
 * registration can run again in the same test.
 */
import { expect } from '@playwright/test'
import { id } from '../../demo/school/ids'
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { globel, type App } from '../support/app'
import { productNamed } from '../support/school'
import type { Sent } from '../support/sent'
import { openedWith } from './openedWith'

const {
  COURSECODE,
  FINDFORM,
  MESSAGE,
  ORDERCONFIRMATION,
  REGISTE,
  SELECTSUIT,
  STSTEMWITHDRAW,
  VISITINGCARD,
} = $mRoutesConfig

const field = (app: App, label: string) => app.top.getByLabel(label)
const cards = (app: App) => app.top.locator('.kept-card')

/**
 * The code is given first and the app later, so the result can stand as a send step or be called
 * at once, as the package choice does.
 */
const enterCode = (code: string) => async (app: App) => {
  await app.top.getByLabel('课程码：').fill(code)
  await app.top.getByRole('button', { name: '激活', exact: true }).click()
}

/**
 * The second attempt runs this again on the same form. fill replaces what is there, and check
 * leaves a ticked box ticked, so repeating it does no harm.
 */
async function fillRegistration(app: App) {
  await app.top.getByPlaceholder('请输入注册码').fill('zhixing')
  await field(app, '昵称').fill('小满')
  await field(app, '手机号').fill('19600000044')
  await field(app, '设置密码').fill('spring#1')
  await field(app, '确认密码').fill('spring#1')
  await field(app, '获取验证码').fill('123456')
  await app.top.getByRole('checkbox').check()
}

/** Submissions from these pages. */
export const sent: Record<string, Sent> = {
  'a registration': {
    as: 'visitor',
    open: (app) => app.open(REGISTE),
    fill: fillRegistration,
    isPrivate: true,
    send: '立即注册',
    path: globel.webResign,
    reads: '注册成功',
    readsWhenLost: '请先登录试试',
    // The phone stores nothing of it. A second attempt tells the user that the account exists.
    readsAgain: async (app) => {
      // The repeated registration is answered with code 0, so this fault is announced before the
      // button is tapped.
      app.expectedFaults.push(/webResign → 200, code 0/)
      await fillRegistration(app)
      await app.top.getByRole('button', { name: '立即注册' }).click()
      await expect(app.text('该手机号已注册')).toBeVisible()
    },
  },
  'an exchange of points for a product': {
    open: (app) => app.open(ORDERCONFIRMATION, openedWith[ORDERCONFIRMATION]),
    // Until the address is there, a tap only shows it.
    fill: (app) => app.text('林知夏').waitFor(),
    send: '确认兑换',
    path: globel.getIntegralGoodCoin,
    reads: '商品兑换成功',
    readsAgain: '上次的兑换已经成功',
  },
  'a payout': {
    // The page takes the available amount from its parameter. The 20.5 entered below stays under
    // these 100.
    open: (app) => app.open(STSTEMWITHDRAW, { canWithdrawMoney: '100' }),
    send: async (app) => {
      const confirm = app.top.getByRole('button', { name: '确定' })
      // On a repeated send the dialog may still be open, and then only the confirmation is tapped.
      // isVisible answers at once without waiting, so a closed dialog leads straight to entering
      // the amount.
      if (!(await confirm.isVisible())) {
        await app.top.getByLabel('提现金额').fill('20.5')
        await app.top.getByRole('button', { name: '提现到微信' }).click()
      }
      await confirm.click()
    },
    path: globel.payToStudent,
    reads: '提现成功',
    readsAgain: '上次的提现已经成功',
  },
  'a course code': {
    open: (app) => app.open(COURSECODE),
    send: enterCode('MUYING2026'),
    path: globel.JIONPLANCLASSES,
    reads: '课程码激活成功',
    readsAgain: '课程码激活成功',
  },
  "the choice of a course code's package": {
    open: async (app) => {
      await app.open(COURSECODE)
      // Entering the code is only the way to the package page. What this record submits is the
      // choice made there.
      await enterCode('TAOCAN2026')(app)
      await app.at(SELECTSUIT).waitFor()
    },
    send: async (app) => {
      await app.top.getByRole('button', { name: '考前冲刺套餐', exact: true }).click()
      await app.top.getByRole('button', { name: '确定' }).click()
    },
    path: globel.BINDSUITGROUP,
    reads: '课程码激活成功',
    readsWhenLost: '可能已经激活',
    readsAgain: '选择套餐',
  },
  feedback: {
    open: (app) => app.open('/pagesSystem/pages/user/feedback'),
    fill: (app) => app.top.getByRole('textbox').fill('夜间模式太暗'),
    send: '提交',
    path: globel.REXIPROCALADVICE,
    readsWhenRefused: '提交失败',
    reads: /^提交成功/m,
    readsWhenLost: '可能已经提交成功',
    readsAgain: '可能已经提交成功',
  },
  'a product review': {
    // The product is looked up by its name, so the record doesn't depend on a fixed id.
    open: (app) =>
      app.open('/pagesSystem/pages/postComent/postComent', { id: productNamed('十分钟速记法').id }),
    fill: (app) => app.top.getByRole('textbox').fill('上班路上正好听完一节'),
    send: '发布',
    path: globel.addProductComment,
    reads: '发布成功',
    // The empty form keeps the user from sending the same review again.
    async readsAgain(app) {
      // The message alone isn't enough: the text box must be empty too.
      await app.told('上次填写的内容已经提交成功')
      await expect(app.top.getByRole('textbox')).toHaveValue('')
    },
  },
  'a booking of a score lookup': {
    open: (app) => app.open(FINDFORM, { id: id('scoreLookup', 1) }),
    async fill(app) {
      await app.top.getByRole('button', { name: /您报考的省市/ }).click()
      // The region is confirmed as preselected, which is enough to make the form complete.
      await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
      await field(app, '姓名').fill('林知夏')
      await field(app, '身份证号码').fill('33010619990816002X')
    },
    isPrivate: true,
    // The region dialog has a button with the same label, so a plain text wouldn't be precise; the
    // search is limited to the form.
    send: (app) => app.top.locator('form').getByRole('button', { name: '确定' }).click(),
    path: globel.bookScoreLookup,
    reads: '预约成功',
    readsAgain: '预约成功',
  },
  "a consultant's own card": {
    as: 'staff',
    open: async (app) => {
      await app.open(MESSAGE)
      // An empty name means that the stored card hasn't arrived yet. Text typed before that could
      // be lost when the card fills the form.
      await expect(field(app, '教师姓名')).not.toHaveValue('')
    },
    fill: (app) => field(app, '导师简介').fill('带过十二年护考'),
    send: '完成',
    path: globel.updateOwnCard,
    reads: '发布成功',
  },
  'the removal of a business card': {
    open: async (app) => {
      await app.open(VISITINGCARD)
      // The list loads after the page opens, and without a card there is no delete button to tap.
      await cards(app).first().waitFor()
    },
    send: async (app) => {
      // Removal takes two taps. The confirmation is looked up in the whole page, not just in the
      // page on top.
      await app.top.getByRole('button', { name: '删除名片' }).first().click()
      await app.page.getByRole('button', { name: '确定', exact: true }).click()
    },
    path: globel.deleteCard,
    reads: '删除成功',
    // One remaining card is enough, whichever it is: a repeated removal must not leave the list
    // empty.
    readsAgain: async (app) => expect(cards(app).first()).toBeVisible(),
  },
}
