/*
 * Asks a real development server for files over HTTP and compares the status codes. The files are
 * created for the test, with the process ID in their names, and removed at the end even if it
 * fails.
 */
import { rmSync, writeFileSync } from 'node:fs'
import { createServer as createHttp } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, expect, test } from 'vitest'
import { createServer } from 'vite'

/** A brand's settings, and a certificate, which Vite refuses by default. */
const files = ['local', 'pem'].map((kind) => `brands/vardel/stranger-${process.pid}.${kind}`)
afterAll(() => files.forEach((file) => rmSync(file, { force: true })))

test('the development server serves source files, but no settings and no certificates', async () => {
  for (const file of files) writeFileSync(file, 'APP_MAP_KEY=secret')
  const vite = await createServer({
    server: { middlewareMode: true, ws: false, watch: null },
    optimizeDeps: { noDiscovery: true },
    logLevel: 'silent',
  })
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  const server = createHttp(vite.middlewares).listen(0, '127.0.0.1')
  await new Promise((resolve) => server.once('listening', resolve))
  const { port } = server.address() as AddressInfo
  const statusOf = async (path: string) => (await fetch(`http://127.0.0.1:${port}/${path}`)).status

  // Shows that the server does serve this folder, so a 403 below comes from the file's kind and
  // not its place.
  expect(await statusOf('brands/vardel/brand.ts')).toBe(200)
  for (const file of files)
    for (const path of [file, `${file}?raw`, `${file}?import&raw`, `@fs${process.cwd()}/${file}`])
      expect(await statusOf(path), path).toBe(403)
  server.close()
  await vite.close()
})
