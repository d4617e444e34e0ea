/**
 * Part of `npm run lint`: finds exports and components that nothing uses. It's a quick net, not a proof: it counts words,
 * so it misses an unused export whose name occurs anywhere else.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { pageByPath } from '../src/kernel_module/common/pageTable'

/** Lists all paths of the gateway, also those without a caller. */
const CATALOGUE = 'src/kernel_module/api/paths/'

/** Not used yet: calls and helpers without a caller, and components for pages still to come. */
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
// Names that are used by now have to leave the list, or nobody would notice if they became unused again.
for (const name of awaited)
  faults.push(`scripts/unused.ts: remove ${name} from the list, it is used by now or gone`)

for (const fault of faults) console.error(fault)
if (faults.length) process.exitCode = 1
