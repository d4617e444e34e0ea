import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { test } from './app'

/**
 * For tests with the address of a `storage` that treats browsers as Alibaba's OSS does: it allows CORS only for requests
 * with an `Origin`, and they may cache all files. It has those of the demo backend. `page.route` would turn the cache off.
 */
export const storageTest = test.extend<{ storage: string }>({
  storage: async ({ address }, use) => {
    const server = createServer(async ({ url, headers: { origin, range = '' } }, response) => {
      const file = await fetch(address + url, { headers: { range } })
      for (const name of ['content-type', 'content-range', 'cache-control'])
        if (file.headers.has(name)) response.setHeader(name, file.headers.get(name)!)
      // Without it, browsers don't cache what players load: a part of the file.
      response.setHeader('etag', '"1"')
      if (origin) response.setHeader('access-control-allow-origin', origin)
      response.writeHead(file.status).end(Buffer.from(await file.arrayBuffer()))
    })
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
    await use(`http://127.0.0.1:${(server.address() as AddressInfo).port}`)
    server.close()
    server.closeAllConnections()
  },
})
