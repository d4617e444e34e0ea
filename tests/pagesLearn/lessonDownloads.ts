/** What learners do with the downloads of lessons, in browsers and in the phone apps. */
import { type App, expect, STATUS_LINE } from '../support/app'
import { type Lesson, playerQuery } from '../support/school'

export const LIST = '/pagesSystem/pages/offlineVideo/videoList'
export const PLAYER = '/pagesLearn/pages/openClassList/openClass/activity_ali/activity_ali_offline'

/** Downloads a lesson, which opens the list of its class's downloads. */
export async function download(app: App, lesson: Lesson): Promise<void> {
  await app.goto('ACTIVITY_ALI', playerQuery(lesson))
  await app.top.getByRole('button', { name: '下载' }).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '下载' }).click()
}

/** Opens a downloaded lesson from the list, and waits until it plays. */
export async function watch(app: App, { name }: Lesson): Promise<void> {
  await app.at(LIST).getByRole('button', { name }).click()
  const video = app.at(PLAYER).locator('video')
  await expect.poll(() => video.evaluate((one: HTMLVideoElement) => one.currentTime)).toBeGreaterThan(2)
}

export async function remove(app: App, { name }: Lesson): Promise<void> {
  const list = app.at(LIST)
  await list.getByRole('button', { name: '编辑' }).click()
  await list.getByRole('checkbox', { name }).click()
  await list.getByRole('button', { name: '删除' }).click()
  await app.told('删除成功')
}

/** From now on, only the app's own files and those that it has stored can load. */
export async function goOffline(app: App): Promise<void> {
  app.expectedFaults.push(STATUS_LINE, /no answer/)
  await app.breakSockets()
  await app.page.route(/localhost:\d+\/(?!assets|_capacitor_file_|$)/, (route) => route.abort())
}
