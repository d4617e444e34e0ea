import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const folder = fileURLToPath(new URL('.', import.meta.url))

/** Where a brand's demonstration is built. Never in `dist`, which only holds releases. */
export const demoFolder = (brand: string) => (brand === 'vardel' ? 'dist-demo' : `dist-demo-${brand}`)

/** The brand in the environment variable `BRAND`, by default the platform's own. */
export function chosenBrand(wanted = process.env.BRAND || 'vardel'): string {
  const brands = readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && entry.name !== 'agreements')
    .map(({ name }) => name)
  if (brands.includes(wanted)) return wanted
  console.error(`There is no brand "${wanted}". Set BRAND to one of these: ${brands.join(', ')}`)
  return process.exit(1)
}
