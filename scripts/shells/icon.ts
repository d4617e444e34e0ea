import { existsSync, readFileSync } from 'node:fs'
import type { Brand, Environment } from '../../brands/brand'

/** Used until the school provides an icon. */
const drawnIcon = (accent: string, [initial]: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">
  <rect width="100" height="100" fill="${accent}" />
  <text x="50" y="50" dy=".35em" fill="#fff" font-family="sans-serif" font-size="60" font-weight="bold" text-anchor="middle">${initial}</text>
</svg>`

/** The school's icon.svg, scaled to 2732 px: the largest picture made from it has that size. */
export function iconOf(brandFolder: string, { accent }: Brand, { displayName }: Environment): string {
  const own = `${brandFolder}/icon.svg`
  const icon = existsSync(own) ? readFileSync(own) : Buffer.from(drawnIcon(accent, displayName))
  return `<svg xmlns="http://www.w3.org/2000/svg" width="2732" height="2732">
  <image width="100%" height="100%" href="data:image/svg+xml;base64,${icon.toString('base64')}" />
</svg>`
}
