/*
 * Checks when `updateDemoBuild` starts Vite and when it skips it, using real files in a temporary
 * folder. A mock stands in for the Vite process and just writes `index.html`, so the file times
 * alone decide the outcome.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { SOURCES, updateDemoBuild } from './demoBuild'

vi.mock('node:child_process', () => ({ execFileSync: vi.fn() }))
const vite = vi.mocked(execFileSync)

let root: string
const at = (path: string) => join(root, path)
const save = (path: string) => writeFileSync(at(path), '')
/** File systems round times to a few milliseconds. */
const pause = () => Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 20)

/**
 * Returns whether this call started Vite. The pauses give anything saved in `whileBuilding` a time
 * clearly after the build's start and before its output.
 */
function build(whileBuilding = () => {}) {
  vite.mockReset().mockImplementation(() => {
    pause()
    whileBuilding()
    pause()
    save('dist-demo/index.html')
    return ''
  })
  updateDemoBuild(root)
  pause()
  return vite.mock.calls.length > 0
}

beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'app-'))
  for (const path of [...SOURCES, 'dist-demo']) mkdirSync(at(path), { recursive: true })
  save('src/wallet.vue')
  save('src/orders.vue')
  pause()
})
afterEach(() => rmSync(root, { recursive: true }))

it('builds the app only if it has changed', () => {
  expect(build()).toBe(true)
  expect(build()).toBe(false)
})

it.each<[string, () => void]>([
  ['a page is saved', () => save('src/wallet.vue')],
  ['a page is deleted', () => rmSync(at('src/wallet.vue'))],
  ['a copy with an old date replaces a page', () => utimesSync(at('src/wallet.vue'), 0, 0)],
  ['a build was interrupted', () => rmSync(at('dist-demo/index.html'))],
  [
    'a page was saved during the build',
    () => {
      // Makes the sources newer than the first build. Otherwise the next one would be skipped and
      // its callback would never run.
      save('src/orders.vue')
      build(() => save('src/wallet.vue'))
    },
  ],
])('builds again after %s', (_, change) => {
  // Brings the output up to date first, or the last build would run whatever `change` did.
  build()
  change()
  expect(build()).toBe(true)
})
