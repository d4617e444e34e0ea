/*
 * Runs chooseImage and saveImageToAlbum as in the native app, with the Capacitor plugins and the
 * file helpers replaced by mocks. The fake album plugin keeps its state in `albums` and `saved`,
 * which outlive a single test, so the order of the cases matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { chooseImage, saveImageToAlbum } from './album'
import { screen } from './screen'

/**
 * vi.mock is hoisted above the imports, so whatever its factories use must be created by
 * vi.hoisted.
 */
const { takePhoto } = vi.hoisted(() => ({ takePhoto: vi.fn() }))
vi.mock('@capacitor/camera', () => ({
  Camera: { getPhoto: takePhoto },
  CameraResultType: { Uri: 'uri' },
  CameraSource: { Camera: 'CAMERA' },
}))

const { addToPictures, version } = vi.hoisted(() => ({ addToPictures: vi.fn(), version: vi.fn() }))
vi.mock('./files', () => ({ nativeUri: async () => 'file:///poster.jpg', addToPictures }))

/** Mimics the Android plugin: an album is a folder, and creating it twice fails. */
const { albums, saved } = vi.hoisted(() => ({ albums: new Set<string>(), saved: [] as object[] }))
vi.mock('@capacitor/app', () => ({ App: { getInfo: async () => ({ name: 'Tollan' }) } }))
// Asks `version` on each call, so every case can set its own Android version.
vi.mock('@capacitor/device', () => ({ Device: { getInfo: async () => ({ androidSDKVersion: version() }) } }))
vi.mock('@capacitor-community/media', () => ({
  Media: {
    getAlbumsPath: async () => ({ path: '/media' }),
    createAlbum: async ({ name }: { name: string }) => {
      if (albums.has(`/media/${name}`)) throw new Error('Album already exists')
      albums.add(`/media/${name}`)
    },
    savePhoto: async (picture: { albumIdentifier: string }) => {
      // Passes only if the identifier is the albums' path plus the app's name, here /media/Tollan.
      if (!albums.has(picture.albumIdentifier)) throw new Error('Album identifier does not exist')
      saved.push(picture)
    },
  },
}))

beforeEach(() => vi.stubGlobal('Capacitor', { isNativePlatform: () => true }))
afterEach(() => vi.unstubAllGlobals())

// The plugin's text decides: "cancel" stays silent, "denied" points to the settings, anything else
// suggests a retry. Nothing resets screen.toast, so the silent case comes first.
test.each([
  ['no toast when the user cancels', 'User cancelled photos app', undefined],
  [
    'after a refusal, a toast tells where to allow the camera',
    'User denied access to camera',
    '无法使用相机，请在系统设置中允许本应用使用',
  ],
  [
    'when the phone is full, a toast suggests another try',
    'Unable to create photo on disk',
    '没有取得图片，请重试',
  ],
])('%s', async (_, reason, told) => {
  takePhoto.mockRejectedValue(new Error(reason))
  expect(await chooseImage({ sources: ['camera'] })).toEqual([])
  expect(screen.toast?.title).toBe(told)
})

test.each([
  ['Android 10', 29],
  ['an Android phone that keeps its own pictures closed', 30],
])("on %s, every picture is saved to the app's album", async (_, sdk) => {
  version.mockReturnValue(sdk)
  addToPictures.mockRejectedValue(new Error('EACCES'))
  // Left over from the previous case otherwise; the album itself stays.
  saved.length = 0
  await saveImageToAlbum('blob:1')
  // By now the album exists and createAlbum rejects; the picture must be saved all the same.
  await saveImageToAlbum('blob:2')
  expect(saved).toHaveLength(2)
  // Below 30 the shared pictures aren't tried; from 30 on, each save tries them first and falls
  // back after EACCES.
  expect(addToPictures).toHaveBeenCalledTimes(sdk === 29 ? 0 : 2)
})
