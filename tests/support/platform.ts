/** For unit tests of code that talks to the gateway: the demo backend, without a network in between. */
import { createPlatform } from '../../demo/server'
import type { HttpRequest } from '../../src/phone/http'

export const platform = createPlatform({ onError: () => {} })

/**
 * `phone/http` with requests that go straight to the demo backend:
 *
 *   vi.mock('@/phone/http', async (original) => (await import('.../support/platform')).answering(await original()))
 */
export function answering(http: typeof import('../../src/phone/http')) {
  const request = async ({ url, method, data, header }: HttpRequest) => {
    const fields = typeof data === 'object' ? http.encodeFields(data) : data
    const isGet = method === 'GET'
    const answer = await platform.inject({
      method: method as 'GET',
      url: (isGet ? http.withQuery(url, fields ?? '') : url).replace(/^https?:\/\/[^/]+/, ''),
      payload: isGet ? undefined : fields,
      headers: header,
    })
    return { statusCode: answer.statusCode, data: answer.json<unknown>(), header: {} }
  }
  return { ...http, request }
}
