// @vitest-environment happy-dom
import { effectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { chooseImage } from './album'
import { askPermission } from './permission'
import { getPosition } from './place'
import { screen } from './screen'
import { useRecorder } from './sound'

/** Mimics Android: whatever covers the app pauses it, also a prompt. */
const { phone, cover, states } = vi.hoisted(() => {
  const phone = new EventTarget()
  const cover = () =>
    new Promise((resolve) => {
      phone.addEventListener('resume', resolve, { once: true })
      phone.dispatchEvent(new Event('pause'))
    })
  return { phone, cover, states: { camera: 'prompt', location: 'prompt' } }
})
vi.mock('@capacitor/app', () => ({
  App: {
    addListener: async (event: string, listener: () => void) => {
      phone.addEventListener(event, listener)
      return { remove: async () => phone.removeEventListener(event, listener) }
    },
  },
}))
vi.mock('@capacitor/camera', () => ({
  Camera: {
    checkPermissions: async () => states,
    getPhoto: () => cover().then(() => ({})),
  },
  CameraResultType: {},
  CameraSource: {},
}))
vi.mock('@capacitor/geolocation', () => ({
  Geolocation: {
    checkPermissions: async () => states,
    getCurrentPosition: () => cover().then(() => ({ coords: {} })),
  },
}))
vi.mock('@capacitor/core', () => ({ Capacitor: { isPluginAvailable: () => true } }))
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: { requestPermissions: () => cover().then(() => ({ receive: 'denied' })) },
}))

const takePhoto = () => chooseImage({ sources: ['camera'] })
const paused = vi.fn()
phone.addEventListener('pause', paused)
const answer = () => phone.dispatchEvent(new Event('resume'))

beforeEach(() => {
  paused.mockClear()
  Object.assign(states, { camera: 'prompt', location: 'prompt' })
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => 'android' })
  vi.stubGlobal('navigator', {
    mediaDevices: { getUserMedia: () => cover().then(() => Promise.reject(new Error())) },
  })
})

test.each([
  ['相机', takePhoto, '编辑个人信息'],
  ['位置', getPosition, '线下课程签到'],
  ['麦克风', () => effectScope().run(useRecorder)!.start(), '编辑自己的名片'],
  ['通知', () => askPermission('notifications'), '接收通知'],
])('while Android asks for a permission (%s), the app says what it is for', async (name, ask, use) => {
  const asked = Promise.allSettled([ask()])
  await vi.waitFor(() => expect(paused).toHaveBeenCalledOnce())
  expect(screen.reason?.title).toBe(`${name}权限使用说明`)
  expect(screen.reason?.text).toContain(use)
  answer()
  expect(screen.reason).toBeUndefined()

  // The camera opens next, or the user leaves the app.
  phone.dispatchEvent(new Event('pause'))
  expect(screen.reason).toBeUndefined()
  answer()
  await asked
})

test.each([
  ['the camera', takePhoto],
  ['the question whether to switch on positioning', getPosition],
])('%s covers the app without a text if the permission was granted before', async (_, ask) => {
  Object.assign(states, { camera: 'granted', location: 'granted' })
  const asked = ask()
  await vi.waitFor(() => expect(paused).toHaveBeenCalledOnce())
  expect(screen.reason).toBeUndefined()
  answer()
  await asked
})
