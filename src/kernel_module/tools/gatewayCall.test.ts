/*
 * Times a thousand gateway calls, one after another, against a transport stub that answers at
 * once, so that the average covers the work around a request and not the network.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { postAction } from '../api/api'
import { config } from '../common/config'
import { $store } from '../store'
import { provideSession } from './session'

// The other exports stay real; just `request` is replaced.
vi.mock('@/phone/http', async (original) => ({
  ...(await original<object>()),
  request: async () => ({ statusCode: 200, data: { code: 1, data: { id: '1' } }, header: {} }),
}))

test('a call takes less than a millisecond of the app itself', async () => {
  vi.spyOn(console, 'info').mockReturnValue()
  setActivePinia(createPinia())
  provideSession($store.user)
  config.base_url = 'https://gateway.test'
  $store.user.SET_USERIFNO({ id: '1', access_token: 'token', ocode: 'zhixing', telphone: '13800000001' })
  const calls = 1000
  const start = performance.now()
  for (let call = 0; call < calls; call++)
    await postAction('/b/any', { current: call, ids: [1, 2], name: '护士' })
  // All 1000 calls together have to take less than a second.
  expect((performance.now() - start) / calls).toBeLessThan(1)
})
