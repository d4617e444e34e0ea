/** Part of `npm run lint`: exports that nothing uses, and components that no page shows. */
import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { pageByPath } from '../src/kernel_module/common/pageTable'

/** The catalogue names every path of the gateway, whoever calls it. */
const CATALOGUE = 'src/kernel_module/api/paths/'

/** Calls and helpers that are offered without a caller so far, and components for pages still to come. */
const awaited = new Set(
  `getSharePath getTouTiaoPay downloadSaveFiles getAuthUserInfo checkUpdate addChatMessage replaceEmoji getHistory
  formatFullYearTime formatHHmmss getCurrentPageUrl getCurrentPageUrlWithArgs useClassesStore
  drop-down head-select header-tab sidebar-merchant sidebar-read planclasses-subject type-module`.split(
    /\s+/,
  ),
)

const files = ['brands', 'build', 'demo', 'scripts', 'src', 'tests']
  .flatMap((folder) => readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file}`))
  .filter((file) => /\.(ts|vue)$/.test(file) && file !== 'scripts/unused.ts')
const texts = new Map([...files, 'vite.config.ts'].map((file) => [file, readFileSync(file, 'utf8')]))

const uses = new Map<string, number>()
for (const text of texts.values())
  for (const [word] of text.matchAll(/[$\w]+/g)) uses.set(word, (uses.get(word) ?? 0) + 1)
const COMPONENT = /'[^']*?([\w-]+)\.vue'/g
const shown = new Set(
  [...texts.values()].flatMap((text) => [...text.matchAll(COMPONENT)].map(([, name]) => name)),
)

const EXPORT = /^export (?:async )?(?:const|let|function\*?|class|interface|type) ([$\w]+)/gm

function unusedIn(file: string, text: string): string[] {
  const name = basename(file, '.vue')
  const isComponent = file.endsWith('.vue') && !pageByPath(file.replace(/^src|\.vue$/g, ''))
  const exported = file.startsWith(CATALOGUE) ? [] : [...text.matchAll(EXPORT)].map(([, found]) => found)
  return [
    ...exported.filter((found) => uses.get(found) === 1),
    ...(isComponent && !shown.has(name) ? [name] : []),
  ]
}

const faults = [...texts].flatMap(([file, text]) =>
  unusedIn(file, text)
    .filter((name) => !awaited.delete(name))
    .map((name) => `${file}: nothing uses ${name}`),
)
// An exception that has found its user would hide the day on which it loses it.
for (const name of awaited) faults.push(`scripts/unused.ts: ${name} is used, or gone`)

for (const fault of faults) console.error(fault)
if (faults.length) process.exitCode = 1
