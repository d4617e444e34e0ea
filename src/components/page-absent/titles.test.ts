/*
 * Searches the source text for route names, after a quote or $mRoutesConfig, and demands a page
 * file or a title for each path.
 */
import { expect, it } from 'vitest'
import { pageRoutes, type PageKey } from '@/kernel_module/common/routes'
import { titleOf } from './titles'

/**
 * The excluded files list names without opening them.
 */
const sources = import.meta.glob<string>(['/src/**/*.{vue,ts}', '!/src/**/{routes,pageTable,titles}.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

it('whatever the app opens by name has a page or at least a title', () => {
  const names = Object.values(sources).flatMap((source) =>
    Array.from(source.matchAll(/(?:'|\$mRoutesConfig\.)(\w+)/g), ([, name]) => name as PageKey),
  )
  const opened = new Set(names.filter((name) => name in pageRoutes).map((name) => pageRoutes[name]))
  const nameless = Array.from(opened).filter(
    (path) => !(`/src${path}.vue` in sources) && titleOf(path, {}) === titleOf('/nowhere', {}),
  )
  // Without this, a pattern that matches nothing would pass unnoticed.
  expect(opened.size).toBeGreaterThan(50)
  expect(nameless).toEqual([])
})
