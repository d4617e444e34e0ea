// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { getSystemInfoSync } from './device'

afterEach(() => vi.restoreAllMocks())

// A desktop browser counts as "android" because only Apple names in the agent give "ios", and its
// model stays empty because the pattern needs "Android".
test.each([
  ['(iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605', 'ios', 'iPhone'],
  ['(Linux; Android 13; SM-S901B Build/TP1A.220624.014) AppleWebKit/537', 'android', 'SM-S901B'],
  ['(Linux; Android 12; M2102J2SC) AppleWebKit/537', 'android', 'M2102J2SC'],
  ['(Linux; Android 10; K) AppleWebKit/537', 'android', ''],
  ['(X11; Linux x86_64) AppleWebKit/537', 'android', ''],
])('%s is %s, model "%s"', (agent, platform, model) => {
  // Without the native shell, platform and model both come from this getter.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(`Mozilla/5.0 ${agent}`)
  expect(getSystemInfoSync()).toMatchObject({ platform, model })
})
