/** Part of `npm run lint`: finds flags of the gateway that have another type, or are read without `isYes` or `isNo`. */
import { readdirSync, readFileSync } from 'node:fs'
import { flagFields } from '../demo/lib/flagFields'
import { handmadeReads } from './handmadeFlags'

const files = readdirSync('src', { recursive: true })
  .map((file) => `src/${file}`)
  .filter((file) => /(?<!\.test)\.(ts|vue)$/.test(file))
const texts = new Map(files.map((file) => [file, readFileSync(file, 'utf8')]))

const fields = flagFields([...texts].filter(([file]) => file.endsWith('.ts')).map(([, text]) => text))

for (const [file, text] of texts) {
  if (file.startsWith('src/kernel_module/api/paths/') && /\bboolean\b/.test(text)) {
    console.error(`${file}: the gateway also writes "0" and "N", so use the type Flag instead of boolean`)
    process.exitCode = 1
  }
  for (const read of handmadeReads(text, fields)) {
    console.error(`${file}: read this flag with isYes or isNo: "${read}"`)
    process.exitCode = 1
  }
}
