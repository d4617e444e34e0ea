import { globel } from '../support/app'
import type { Sent } from '../support/sent'

/** What is sent from these pages. */
export const sent: Record<string, Sent> = {
  'a sign-in to a classroom lesson': {
    open: async (app) => {
      await app.open('/pagesLearn/pages/todayScheduleList/todayScheduleList')
      await app.text('心肺复苏实操').click()
      await app.top.getByRole('button', { name: '签到', exact: true }).waitFor()
    },
    send: '签到',
    path: globel.receiveQrcodeSign,
    reads: '心肺复苏实操讲义',
    readsAgain: '心肺复苏实操讲义',
  },
}
