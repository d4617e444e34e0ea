import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const folder = fileURLToPath(new URL('.', import.meta.url))

/** Each brand's demonstration lies beside the platform's own, and none where a release is taken from. */
export const demoFolder = (brand: string) => (brand === 'vardel' ? 'dist-demo' : `dist-demo-${brand}`)

/** The brand that `BRAND` names, else the platform's own. */
export function chosenBrand(wanted = process.env.BRAND || 'vardel'): string {
  const brands = readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && entry.name !== 'agreements')
    .map(({ name }) => name)
  if (brands.includes(wanted)) return wanted
  console.error(`There is no brand "${wanted}"; BRAND is one of ${brands.join(', ')}.`)
  return process.exit(1)
}
