import { fileURLToPath } from 'node:url'
import { build, type Plugin, type ResolvedConfig, type Rolldown } from 'vite'

const entry = fileURLToPath(new URL('../src/early/early.ts', import.meta.url))

/**
 * Puts `src/early` inline into the built index.html, so that the first screen's requests start before the app's code has
 * loaded. Remove this once `npm run speed` passes without it.
 */
export function earlyScript(): Plugin {
  let config: ResolvedConfig
  return {
    name: 'early-script',
    apply: 'build',
    configResolved(resolved) {
      config = resolved
    },
    transformIndexHtml: {
      order: 'post',
      async handler(html) {
        const [built] = (await build({
          configFile: false,
          logLevel: 'error',
          define: config.define,
          resolve: { alias: config.resolve.alias },
          build: {
            write: false,
            target: 'es2022',
            lib: { entry, formats: ['iife'], name: 'early' },
            rolldownOptions: { optimization: config.build.rolldownOptions.optimization },
          },
        })) as Rolldown.RolldownOutput[]
        // Before the stylesheet: an inline script after it would wait until it has loaded.
        return html.replace('<title>', () => `<script>${built.output[0].code.trim()}</script>\n    <title>`)
      },
    },
  }
}
