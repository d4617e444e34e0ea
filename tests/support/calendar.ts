import { expect, type App } from './app'

/** The day's button in a calendar, which may show the same number for two months. */
export function dayButton(app: App, day: string) {
  const [, month, number] = day.split('-').map(Number)
  return app.top.getByRole('button', { name: new RegExp(`^${month}月${number}日`) })
}

/** Chooses a day in the visible week or in the one next to it. */
export async function chooseDay(app: App, day: string, turn: '上一周' | '下一周') {
  const turner = app.top.getByRole('button', { name: turn, exact: true })
  await expect(turner).toBeVisible()
  if (!(await dayButton(app, day).isVisible())) await turner.click()
  await dayButton(app, day).click()
}
