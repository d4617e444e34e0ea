/**
 * `npm start` builds the app if its sources have changed, and serves it together with the demo backend.
 * `npm run dev` does the same with hot reload for both.
 */
import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { FastifyInstance } from 'fastify'
import { createServer as createVite } from 'vite'
import type { Brand } from '../brands/brand'
import { chosenBrand, demoFolder } from '../brands/chosen'
import { updateDemoBuild } from '../build/demoBuild'
import { appFiles } from './lib/appFiles'
import { createPlatform } from './server'

const root = fileURLToPath(new URL('..', import.meta.url))
const port = Number(process.env.PORT) || 5180
/** Only this computer can open the demo. HOST=0.0.0.0 also lets phones in the same network in. */
const host = process.env.HOST || '127.0.0.1'
const brand = chosenBrand()
const { brand: owner } = (await import(`../brands/${brand}/brand.ts`)) as { brand: Brand }

try {
  if (process.argv.includes('--dev')) await startDev()
  else await startBuilt()
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(
    `Port ${port} is in use: stop the process there, or choose another port, as in PORT=5190 npm start`,
  )
  process.exit(1)
}
console.log(`
  The app:  http://localhost:${port}

  Sign in with one of these numbers, and 123456 as password or code:
    13800000001  a learner of two schools
    13800000002  a learner of one school
    13800000009  a member of staff
`)

async function startBuilt() {
  updateDemoBuild()
  const platform = createPlatform({
    appFile: appFiles(join(root, demoFolder(brand))),
    hasRounds: true,
    owner,
  })
  await platform.listen({ port, host })
}

/** One Vite serves the app with hot reload. A second one reloads the demo backend's modules. */
async function startDev() {
  let platform: FastifyInstance | undefined
  const server = createServer((request, response) => platform?.routing(request, response))
  const vite = await createVite({
    root,
    appType: 'custom',
    // Each port has its own cache, so that several servers can run in one checkout.
    cacheDir: `node_modules/.vite/${port}`,
    // Without this, Vite would find dependencies on the first visit of a page, and reload it.
    optimizeDeps: { entries: ['index.html', 'src/**/*.vue'], exclude: ['vant'] },
    server: { middlewareMode: true, ws: { server } },
  })

  // The app's Vite can't load the demo backend: it restarts when `pages.ts` changes, which aborts a reload.
  const loader = await createVite({
    configFile: false,
    root,
    appType: 'custom',
    optimizeDeps: { noDiscovery: true },
    server: { middlewareMode: true, ws: false, hmr: false },
  })
  const { moduleGraph } = loader.environments.ssr
  let reloading = reload()
  let waiting: NodeJS.Timeout | undefined
  loader.watcher.on('all', (_event, file) => {
    // The demo backend also imports the app's page table and gateway paths.
    if (!file.startsWith(join(root, 'demo')) && !moduleGraph.getModulesByFile(file)) return
    clearTimeout(waiting)
    waiting = setTimeout(() => (reloading = reloading.then(reload)), 100)
  })

  async function reload() {
    try {
      moduleGraph.invalidateAll()
      const module = (await loader.ssrLoadModule('/demo/server.ts')) as {
        createPlatform: typeof createPlatform
      }
      const next = module.createPlatform({
        hasRounds: true,
        owner,
        appFile: async ({ raw }, reply, path) => {
          if (raw.method !== 'GET') return false
          if (path === '/') {
            const page = await readFile(join(root, 'index.html'), 'utf8')
            reply.type('text/html').send(await vite.transformIndexHtml(path, page))
            return true
          }
          const outcome = await new Promise<unknown>((resolve) => {
            reply.raw.once('close', () => resolve('sent'))
            vite.middlewares(raw, reply.raw, (error?: unknown) => resolve(error ?? 'absent'))
          })
          if (outcome === 'sent') return true
          if (outcome === 'absent' && !existsSync(join(root, path))) return false
          reply.code(500).send(`${path} could not be served, see the log of the server`)
          return true
        },
      })
      await next.ready()
      // Close the old backend's connections. Otherwise one browser could chat on the old and another on the new
      // backend.
      void platform?.close()
      platform = next
    } catch (error) {
      console.error('The demo backend failed to reload, so the previous one keeps running:', error)
    }
  }

  await reloading
  server.on('upgrade', (request, ...rest) => {
    const isOfVite = request.headers['sec-websocket-protocol']?.startsWith('vite-')
    if (!isOfVite) platform?.server.emit('upgrade', request, ...rest)
  })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, host, resolve))
}
