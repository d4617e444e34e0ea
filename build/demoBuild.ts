import { execFileSync } from 'node:child_process'
import { readdirSync, statSync, utimesSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { chosenBrand, demoFolder } from '../brands/chosen'

export const SOURCES = [
  'src',
  'brands',
  'build',
  'public',
  'index.html',
  'vite.config.ts',
  'package.json',
  'package-lock.json',
  'demo/settings.env',
]

/** When something was last saved, moved or deleted there. Copied files keep their `mtime`, so that can't tell. */
function lastChange(path: string): number {
  const entry = statSync(path, { throwIfNoEntry: false })
  // Some editors' lock files are links to nothing.
  if (!entry) return 0
  const inside = entry.isDirectory() ? readdirSync(path) : []
  return Math.max(entry.ctimeMs, ...inside.map((name) => lastChange(join(path, name))))
}

/** Builds the app for the demo backend if a source has changed since its last build. */
export function updateDemoBuild(root = fileURLToPath(new URL('..', import.meta.url))): void {
  const built = join(root, demoFolder(chosenBrand()), 'index.html')
  const builtAt = statSync(built, { throwIfNoEntry: false })?.mtimeMs ?? 0
  if (builtAt > Math.max(...SOURCES.map((path) => lastChange(join(root, path))))) return

  const begin = new Date()
  // Vite's function `build` would set NODE_ENV, also for the tests, and allow two builds into one folder at the same time.
  const vite = ['node_modules/vite/bin/vite.js', 'build', '--mode', 'demonstration', '--logLevel', 'warn']
  execFileSync(process.execPath, vite, { cwd: root, stdio: 'inherit' })
  // The build may lack what was saved while it ran.
  utimesSync(built, begin, begin)
}
