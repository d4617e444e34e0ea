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
  dot-collapse-item drop-down head-select header-tab sidebar-merchant sidebar-read planclasses-subject type-module`.split(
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
const imports = new Set([...texts.values()].flatMap((text) => text.match(/[\w-]+(?=(\.vue)?['"])/g) ?? []))

const EXPORT = /^export (?:async )?(?:const|let|function\*?|class|interface|type) ([$\w]+)/gm

function unusedIn(file: string, text: string): string[] {
  const name = basename(file, '.vue')
  const isComponent = file.endsWith('.vue') && !pageByPath(file.replace(/^src|\.vue$/g, ''))
  const exported = file.startsWith(CATALOGUE) ? [] : [...text.matchAll(EXPORT)].map(([, found]) => found)
  return [
    ...exported.filter((found) => uses.get(found) === 1),
    ...(isComponent && !imports.has(name) ? [name] : []),
  ]
}

for (const [file, text] of texts)
  for (const name of unusedIn(file, text).filter((found) => !awaited.has(found))) {
    console.error(`${file}: nothing uses ${name}`)
    process.exitCode = 1
  }
