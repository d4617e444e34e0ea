// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useFullScreen } from './fullScreen'
import { lockOrientation, orientation } from './orientation'

vi.mock('@capacitor/screen-orientation', () => ({ ScreenOrientation: { lock: vi.fn(), unlock: vi.fn() } }))
afterEach(() => vi.unstubAllGlobals())

test("leaving a page in full screen doesn't change the next page's orientation", async () => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  await lockOrientation('any')
  const lesson = effectScope()
  const { enter, leave } = lesson.run(useFullScreen)!
  await enter()
  await leave()
  expect(orientation.value, 'the orientation from before full screen').toBe('any')

  await enter()
  await lockOrientation('portrait-primary')
  lesson.stop()
  expect(orientation.value).toBe('portrait-primary')
})
