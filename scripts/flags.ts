/** Part of `npm run lint`: finds code that reads the gateway's flags without `isYes` or `isNo`. */
import { readdirSync, readFileSync } from 'node:fs'
import { flagFields, handmadeReads } from './handmadeFlags'

const files = readdirSync('src', { recursive: true })
  .map((file) => `src/${file}`)
  .filter((file) => /(?<!\.test)\.(ts|vue)$/.test(file))
const texts = new Map(files.map((file) => [file, readFileSync(file, 'utf8')]))

const fields = flagFields([...texts].filter(([file]) => file.endsWith('.ts')).map(([, text]) => text))

for (const [file, text] of texts)
  for (const read of handmadeReads(text, fields)) {
    console.error(`${file}: read this flag with isYes or isNo: "${read}"`)
    process.exitCode = 1
  }
