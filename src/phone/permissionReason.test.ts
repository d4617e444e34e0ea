// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import { explainPrompts } from './permissionReason'
import { screen } from './screen'

/**
 * `vi.mock` is moved above the other statements, so its factory can only use a variable that is
 * hoisted too.
 */
const phone = vi.hoisted(() => new EventTarget())
vi.mock('@capacitor/app', () => ({
  App: {
    addListener: async (event: string, listener: () => void) => phone.addEventListener(event, listener),
  },
}))

// The listeners are added once and serve all cases, so each case ends with "resume" to empty
// `screen.reasons`.
beforeAll(explainPrompts)

const prompt = (...names: string[]) => {
  const asked = names.map((name) => `android.permission.${name}`).join(' ')
  window.dispatchEvent(Object.assign(new Event('permissionRequest'), { asked }))
}

test.each([
  ['the camera', ['CAMERA'], [['相机', '编辑个人信息']]],
  ['the position', ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'], [['位置', '线下课程签到']]],
  ['notifications', ['POST_NOTIFICATIONS'], [['通知', '接收通知']]],
  [
    'a video',
    ['CAMERA', 'RECORD_AUDIO'],
    [
      ['麦克风', '在线面试'],
      ['相机', '向老师提问'],
    ],
  ],
  ['something that the app has no text for', ['READ_CONTACTS'], []],
])('while Android asks for %s, the app says what it is for', (_, names, reasons) => {
  prompt(...names)
  // The reasons follow the order of the keys in `permissions`, not of the request: the microphone
  // comes before the camera, although CAMERA is asked for first. A name that matches no key adds
  // nothing.
  expect(screen.reasons).toEqual(
    reasons.map(([name, use]) => ({ title: `${name}权限使用说明`, text: expect.stringContaining(use) })),
  )
  phone.dispatchEvent(new Event('resume'))
  expect(screen.reasons).toEqual([])
})
