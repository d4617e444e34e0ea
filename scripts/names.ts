/**
 * Part of `npm run lint`: components in kebab-case, other files in camelCase, pages as their routes have it. In
 * templates components bear the names of their imports.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { basename, dirname, extname } from 'node:path'
import { parse } from 'vue/compiler-sfc'
import { pageByPath } from '../src/kernel_module/common/pageTable'

const KEBAB = /^[a-z0-9]+(-[a-z0-9]+)*$/
const CAMEL = /^[a-z][A-Za-z0-9]*$/
const inKebab = (name: string) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)

function faultOf(file: string): string | undefined {
  const name = basename(file).replace(/\..*/, '')
  if (extname(file) === '.vue') {
    const isPage = pageByPath(file.replace(/^src|\.vue$/g, ''))
    return isPage || KEBAB.test(name)
      ? undefined
      : 'neither a page of the table nor a component in kebab-case'
  }
  const component = inKebab(name)
  const isItsTest = file.endsWith('.test.ts') && existsSync(`${dirname(file)}/${component}.vue`)
  if (isItsTest) return name === component ? undefined : `the test of ${component}.vue has its name`
  return CAMEL.test(name) ? undefined : 'not in camelCase'
}

/** What the build finds by its tag, and Vue's own. */
const KNOWN_TAG = /^(van-|i-|component$)/

type Node = NonNullable<NonNullable<ReturnType<typeof parse>['descriptor']['template']>['ast']>['children'][0]

const COMPONENT = 1

/**
 * For `<class-list>` Vue also takes a value `classList` of the script, where the component was not imported: the page
 * would open without it. `<ClassList>` can be nothing else, and the type check misses its import.
 */
function wrongTags(nodes: readonly Node[]): string[] {
  return nodes.flatMap((node) => {
    if (!('children' in node) || !Array.isArray(node.children)) return []
    const isWrong =
      'tagType' in node && node.tagType === COMPONENT && /^[a-z]/.test(node.tag) && !KNOWN_TAG.test(node.tag)
    return [...(isWrong ? [node.tag] : []), ...wrongTags(node.children as Node[])]
  })
}

const files = ['brands', 'build', 'demo', 'scripts', 'src', 'tests']
  .flatMap((folder) => readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file}`))
  .filter((file) => /\.(ts|css|vue)$/.test(file) && file !== 'src/App.vue')

const faults = files.flatMap((file) => {
  const fault = faultOf(file)
  const template = file.endsWith('.vue') && parse(readFileSync(file, 'utf8')).descriptor.template?.ast
  const tags = template ? wrongTags(template.children) : []
  return [
    ...(fault ? [`${file}: ${fault}`] : []),
    ...tags.map((tag) => `${file}: <${tag}> bears the name of its import, as <ClassCard> does`),
  ]
})

for (const fault of faults) console.error(fault)
if (faults.length) process.exitCode = 1
