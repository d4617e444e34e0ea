// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { holdFocus } from './modalFocus'

test('a layer that closes and reopens before it renders leaves the app usable', async () => {
  document.body.innerHTML = '<div class="page-stack"></div>'
  const app = document.querySelector<HTMLElement>('.page-stack')!
  const layer = { box: () => undefined }
  // This layer is gone before the next tick, so it must not cover the page. If it did, the count
  // would be 2, and `giveBack` would leave it at 1.
  holdFocus(layer)()
  const giveBack = holdFocus(layer)
  await nextTick()
  expect(app.inert).toBe(true)
  giveBack()
  expect(app.inert).toBe(false)
})
