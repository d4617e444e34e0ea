import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { pageTable } from '../src/kernel_module/common/pageTable.ts'

const NAME = 'virtual:page-files'
const src = fileURLToPath(new URL('../src', import.meta.url))

/**
 * The pages of the table that are written, by their path: each becomes one lazily loaded chunk.
 */
export function pageFiles(): Plugin {
  const paths = new Set(pageTable.map(({ path }) => path))
  const pathOf = (file: string) => file.slice(src.length, -'.vue'.length)

  return {
    name: 'page-files',
    resolveId: (id) => (id === NAME ? `\0${NAME}` : undefined),
    load(id) {
      if (id !== `\0${NAME}`) return undefined
      const written = [...paths].filter((path) => existsSync(`${src}${path}.vue`))
      const entries = written.map((path) => `  '${path}': () => import('/src${path}.vue'),`)
      return `export default {\n${entries.join('\n')}\n}`
    },
    configureServer(server) {
      const onFile = (file: string) => {
        if (!file.endsWith('.vue') || !paths.has(pathOf(file))) return
        const table = server.moduleGraph.getModuleById(`\0${NAME}`)
        if (table) server.moduleGraph.invalidateModule(table)
        server.ws.send({ type: 'full-reload' })
      }
      server.watcher.on('add', onFile).on('unlink', onFile)
    },
  }
}
