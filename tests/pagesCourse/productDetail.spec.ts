import { expect, test } from '../support/app'
import { productNamed } from '../support/school'

const PRODUCT = '/pagesCourse/pages/shopDetails/shopDetails'
const LOGIN = '/pages/login/login'
const course = productNamed('护考全程系统班')

test('a visitor finds a course, signs in for its free lesson, and is back on it once', async ({ app }) => {
  await app.startAs('visitor')
  await app.open('/pages/pageHome/pageHome', { index: 'course' })
  await app.text(course.name).click()
  const page = app.at(PRODUCT)
  await expect(page.getByRole('button', { name: '联系机构' })).toBeVisible()
  await expect(page.getByRole('button', { name: '分享' })).toBeHidden()
  await page.getByRole('button', { name: '免费试听' }).click()
  await app.at(LOGIN).waitFor()
  await app.signIn('learner2')

  await expect(page.getByRole('button', { name: '激活课程' })).toBeVisible()
  const opened = (await app.openPages()).map(({ route }) => `/${route}`)
  expect(opened).toEqual(['/pages/pageHome/pageHome', PRODUCT])
  await page.getByRole('button', { name: '免费试听' }).click()
  await expect(app.at('/pagesCourse/pages/openClassList/openClassList')).toBeVisible()
})
