import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { pages } from '../src/kernel_module/common/pages.ts'
import { pageRows } from '../src/kernel_module/common/pageTable.ts'

const NAME = 'virtual:page-files'
const src = fileURLToPath(new URL('../src', import.meta.url))

/** `virtual:page-files`: the title and marks of each page by its path, and a function that loads its component. */
export function pageFiles(): Plugin {
  const paths = new Set(pageRows.map(([path]) => path))
  const pathOf = (file: string) => file.slice(src.length, -'.vue'.length)

  return {
    name: 'page-files',
    resolveId: (id) => (id === NAME ? `\0${NAME}` : undefined),
    load(id) {
      if (id !== `\0${NAME}`) return undefined
      const entries = pageRows.map(([path, [, title = '', ...marks]]) => {
        const load = existsSync(`${src}${path}.vue`) ? `() => import('/src${path}.vue')` : 'undefined'
        return `  '${path}': { title: ${JSON.stringify(title)}, marks: ${JSON.stringify(marks)}, load: ${load} },`
      })
      return `export const pageFiles = {\n${entries.join('\n')}\n}`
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

/** Leaves only route keys and the `visitors` mark in the first screen's code. The rest loads with `virtual:page-files`. */
export const shortPageTable = (): Plugin => ({
  name: 'short-page-table',
  apply: 'build',
  transform: {
    filter: { id: /\/common\/pages\.ts$/ },
    handler() {
      const shortened = (_: string, row: unknown) =>
        Array.isArray(row) ? [row[0], ...(row.includes('visitors') ? ['', 'visitors'] : [])] : row
      // An empty source map silences the bundler's "sourcemap missing" warning.
      return { code: `export const pages = ${JSON.stringify(pages, shortened)}`, map: { mappings: '' } }
    },
  },
})
