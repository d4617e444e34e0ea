import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { chooseImage } from './album'
import { screen } from './screen'

const { takePhoto } = vi.hoisted(() => ({ takePhoto: vi.fn() }))
vi.mock('@capacitor/camera', () => ({
  Camera: { getPhoto: takePhoto },
  CameraResultType: { Uri: 'uri' },
  CameraSource: { Camera: 'CAMERA' },
}))

beforeEach(() => vi.stubGlobal('Capacitor', { isNativePlatform: () => true }))
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['who turns back hears nothing', 'User cancelled photos app', undefined],
  [
    'who once refused the camera hears where to allow it',
    'User denied access to camera',
    '无法使用相机，请在系统设置中允许本应用使用',
  ],
  ['who meets a full phone may try again', 'Unable to create photo on disk', '没有取得图片，请重试'],
])('%s', async (_, reason, told) => {
  takePhoto.mockRejectedValue(new Error(reason))
  expect(await chooseImage({ sources: ['camera'] })).toEqual([])
  expect(screen.toast?.title).toBe(told)
})
