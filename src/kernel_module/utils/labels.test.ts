// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { getAction } from '../api/api'
import { askedDictionary } from './labels'

vi.mock('../api/api', () => ({ getAction: vi.fn(async () => [{ name: '杭州市' }]) }))

beforeEach(() => {
  localStorage.clear()
  vi.mocked(getAction).mockClear()
})

// `[null]` and `{"length":2}` are valid JSON with one key each, so `isFilled` alone would accept
// them: `getStored` must reject their shape.
it.each(['[{"name":"杭', '[null]', '{"length":2}', '7', '[]'])(
  'cities stored as %s are requested again and stored',
  async (damaged) => {
    localStorage.setItem('storage_city', damaged)
    expect(await askedDictionary('storage_city')).toEqual([{ name: '杭州市' }])
    expect(await askedDictionary('storage_city')).toEqual([{ name: '杭州市' }])
    // One request for two calls: the first replaced the damaged value, the second read it.
    expect(getAction).toHaveBeenCalledTimes(1)
  },
)
