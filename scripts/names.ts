/**
 * Part of `npm run lint`: file names are in kebab-case for components, as in the route for pages, and else in camelCase.
 * Templates write components as `<ClassCard>`, like their import.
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
      : 'components are in kebab-case, and a page needs its row in pages.ts'
  }
  const component = inKebab(name)
  const isItsTest = file.endsWith('.test.ts') && existsSync(`${dirname(file)}/${component}.vue`)
  if (isItsTest) return name === component ? undefined : `name the test after ${component}.vue`
  return CAMEL.test(name) ? undefined : 'not in camelCase'
}

/** Tags that need no import: Vant's components, icons and Vue's `<component>`. */
const KNOWN_TAG = /^(van-|i-|component$)/

type Node = NonNullable<NonNullable<ReturnType<typeof parse>['descriptor']['template']>['ast']>['children'][0]

const COMPONENT = 1

/**
 * Finds components in kebab-case. If the import of `<class-list>` is missing, Vue takes a variable `classList` instead,
 * and the page opens without the component. For `<ClassList>`, the type check reports the missing import.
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
    ...tags.map((tag) => `${file}: write <${tag}> like its import, as in <ClassCard>`),
  ]
})

for (const fault of faults) console.error(fault)
if (faults.length) process.exitCode = 1
