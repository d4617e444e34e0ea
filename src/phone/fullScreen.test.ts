// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { useFullScreen } from './fullScreen'
import { lockOrientation, orientation } from './orientation'
import { createHooks, PAGE } from './pages'

vi.mock('@capacitor/screen-orientation', () => ({ ScreenOrientation: { lock: vi.fn(), unlock: vi.fn() } }))
afterEach(() => vi.unstubAllGlobals())

test("leaving a page in full screen doesn't change the next page's orientation", async () => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  await lockOrientation('any')
  const lesson = effectScope()
  const app = createApp({}).provide(PAGE as symbol, { hooks: createHooks() })
  // The app context supplies the page that the hooks need, and the scope owns the clean-up, so
  // stopping it later acts like leaving the page.
  const { enter, leave } = app.runWithContext(() => lesson.run(useFullScreen)!)
  await enter()
  await leave()
  expect(orientation.value, 'the orientation from before full screen').toBe('any')

  await enter()
  await lockOrientation('portrait-primary')
  // Stopping the scope runs `leave`, which restores "any" only while the orientation is still the
  // one for full screen.
  lesson.stop()
  expect(orientation.value).toBe('portrait-primary')
})
