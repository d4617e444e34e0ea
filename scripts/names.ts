/** Part of `npm run lint`: components in kebab-case, other files in camelCase, pages as their routes have it. */
import { existsSync, readdirSync } from 'node:fs'
import { basename, dirname, extname } from 'node:path'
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

const files = ['brands', 'build', 'demo', 'scripts', 'src', 'tests']
  .flatMap((folder) => readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file}`))
  .filter((file) => /\.(ts|css|vue)$/.test(file) && file !== 'src/App.vue')

for (const file of files) {
  const fault = faultOf(file)
  if (!fault) continue
  console.error(`${file}: ${fault}`)
  process.exitCode = 1
}
