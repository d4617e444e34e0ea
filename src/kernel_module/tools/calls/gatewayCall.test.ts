/*
 * Measures the app's own time per gateway request, with a stubbed `request` that answers at once
 * in place of the network.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { postAction } from '../../api/api'
import { config } from '../../common/config'
import { $store } from '../../store'
import { provideSession } from './session'

vi.mock('@/phone/http', async (original) => ({
  ...(await original<object>()),
  request: async () => ({ statusCode: 200, data: { code: 1, data: { id: '1' } }, header: {} }),
}))

test('the app itself spends less than a millisecond on a request', async () => {
  vi.spyOn(console, 'info').mockReturnValue()
  setActivePinia(createPinia())
  provideSession($store.user)
  // Without a base URL, the gateway methods throw before they send anything.
  config.base_url = 'https://gateway.test'
  // With an `access_token`, `ensureSession` returns without a visitor login.
  $store.user.SET_USERIFNO({ id: '1', access_token: 'token', ocode: 'zhixing', telphone: '13800000001' })
  const calls = 100
  async function round() {
    const start = performance.now()
    for (let call = 0; call < calls; call++)
      await postAction('/b/any', { current: call, ids: [1, 2], name: '护士' })
    // Calls run one after another, so a round of 50 ms means 0.5 ms each.
    return (performance.now() - start) / calls
  }
  // Take the fastest round, as other processes slow down the rest.
  const rounds: number[] = []
  while (rounds.length < 10) rounds.push(await round())
  expect(Math.min(...rounds)).toBeLessThan(1)
})
