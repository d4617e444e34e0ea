/*
 * Tests `getPosition` and the geocoder without a phone or a network: `locate` stands for the
 * phone's positioning and `ask` for the HTTP request to the map service.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createGeocoder, getPosition } from './place'

const { locate, ask } = vi.hoisted(() => ({ locate: vi.fn(), ask: vi.fn() }))
vi.mock('@capacitor/geolocation', () => ({ Geolocation: { getCurrentPosition: locate } }))
vi.mock('@capacitor/core', () => ({ CapacitorHttp: { get: ask } }))

const mapAnswers = (data: unknown) => ask.mockResolvedValue({ data, status: 200 })

const here = { latitude: 31.23, longitude: 121.47 }

afterEach(() => vi.useRealTimers())

test('asking for the position ends after 15 s if neither the user nor the phone responds', async () => {
  vi.useFakeTimers()
  // A promise that never settles leaves only the timer in `within` to end the wait.
  locate.mockReturnValue(new Promise(() => {}))
  // The expectation is attached before the clock moves, so the rejection is already handled when
  // it comes.
  const refused = expect(getPosition()).rejects.toThrow()
  await vi.advanceTimersByTimeAsync(15_000)
  await refused
})

test("the geocoder finds an address's position and a position's address", async () => {
  const map = createGeocoder('KEY', '/map')
  mapAnswers({ status: 0, result: { title: '人民广场', location: { lat: 31.23, lng: 121.47 } } })
  expect(await map.locate('上海市人民大道')).toEqual({ ...here, title: '人民广场' })
  mapAnswers({ status: 0, result: { address: '上海市黄浦区', address_component: { city: '上海市' } } })
  expect(await map.describe(here)).toEqual({ address: '上海市黄浦区', city: '上海市' })
})

test.each([
  ['a refused key', { status: 311, message: 'key格式错误' }],
  ['an unknown address', { status: 0, result: { title: '' } }],
  ['an HTML page', '<html>'],
  ['an empty response', null],
])('%s is an error', async (_, data) => {
  // Three cases fail in `ask`: 311 is not 0, and a string or null has no status. The unknown
  // address passes that check and fails in `locate`, for want of a location.
  mapAnswers(data)
  await expect(createGeocoder('KEY').locate('某处')).rejects.toThrow()
})
