import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { globel, type App } from '../support/app'
import type { Sent } from '../support/sent'
import { openedWith } from './openedWith'

const { COURSECODE, ORDERCONFIRMATION, SELECTSUIT, STSTEMWITHDRAW } = $mRoutesConfig

const enterCode = (code: string) => async (app: App) => {
  await app.top.getByLabel('课程码：').fill(code)
  await app.top.getByRole('button', { name: '激活', exact: true }).click()
}

/** What is sent from these pages. */
export const sent: Record<string, Sent> = {
  'an exchange for points': {
    open: (app) => app.open(ORDERCONFIRMATION, openedWith[ORDERCONFIRMATION]),
    send: '确认兑换',
    path: globel.getIntegralGoodCoin,
    reads: '商品兑换成功',
    readsAgain: '商品兑换成功',
  },
  'a payout': {
    open: (app) => app.open(STSTEMWITHDRAW, { canWithdrawMoney: '100' }),
    send: async (app) => {
      const confirm = app.top.getByRole('button', { name: '确定' })
      if (!(await confirm.isVisible())) {
        await app.top.getByLabel('提现金额').fill('20.5')
        await app.top.getByRole('button', { name: '提现到微信' }).click()
      }
      await confirm.click()
    },
    path: globel.payToStudent,
    reads: '提现成功',
    readsAgain: '提现成功',
  },
  'a course code': {
    open: (app) => app.open(COURSECODE),
    send: enterCode('MUYING2026'),
    path: globel.JIONPLANCLASSES,
    reads: '课程码激活成功',
    readsAgain: '课程码激活成功',
  },
  'a package of a course code': {
    open: async (app) => {
      await app.open(COURSECODE)
      await enterCode('TAOCAN2026')(app)
      await app.at(SELECTSUIT).waitFor()
    },
    send: async (app) => {
      await app.top.getByRole('button', { name: '考前冲刺套餐' }).click()
      await app.top.getByRole('button', { name: '确定' }).click()
    },
    path: globel.BINDSUITGROUP,
    reads: '课程码激活成功',
    readsAgain: '课程码激活成功',
  },
}
