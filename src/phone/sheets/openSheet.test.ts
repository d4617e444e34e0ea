// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { pressBack } from '../pages'
import AskSheet from './ask-sheet.vue'
import { openSheet } from './openSheet'

/**
 * `openSheet` awaits `load` before it mounts anything, so the sheet isn't there yet when this
 * returns. Tests wait with `isShown` before they tap.
 */
const ask = (title: string, ...actions: string[]) =>
  openSheet(async () => ({ default: AskSheet }), { title, actions })
const button = (text: string) =>
  [...document.querySelectorAll('button')].find((b) => b.textContent?.trim() === text)
const isShown = (text: string) => vi.waitFor(() => expect(button(text)).toBeDefined())

// Both tests show a "呼叫" button and `button` takes the first match, so a leftover sheet could be
// tapped by mistake.
afterEach(() => {
  document.body.innerHTML = ''
})

test('a sheet resolves to the button that was tapped', async () => {
  const answer = ask('拨打电话', '呼叫', '取消')
  await isShown('呼叫')
  button('呼叫')!.click()
  expect(await answer).toBe('呼叫')
})

test('"back" closes the top sheet without an answer, then the next one', async () => {
  const first = ask('拨打电话', '呼叫', '取消')
  await isShown('呼叫')
  const second = ask('号码已复制', '好')
  await isShown('好')

  // The second sheet registered its back handler last. Closing releases that handler, so the next
  // press reaches the first sheet.
  pressBack()
  expect(await second).toBeUndefined()
  pressBack()
  expect(await first).toBeUndefined()
})
