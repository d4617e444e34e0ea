import { appendFileSync, mkdirSync, readFileSync, renameSync, rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const LICENCES = 'licences.md'

const inPackages = (file: string) =>
  readFileSync(fileURLToPath(new URL(`../node_modules/${file}`, import.meta.url)), 'utf8')

/** Vite lists the licences of bundled packages, but not the icons': they are inlined as SVG. */
function iconLicence(): string {
  const { name, version, author, license } = JSON.parse(inPackages('@iconify-json/ri/info.json'))
  return `\n## ${name} - ${version} (${license.spdx})\n\nCopyright ${author.name}, ${license.url}\n`
}

/** Vite doesn't list packages that only a worker uses. */
function mp3Licence(): string {
  const folder = '@breezystack/lamejs'
  const { name, version, license, homepage } = JSON.parse(inPackages(`${folder}/package.json`))
  return `\n## ${name} - ${version} (${license})\n\n${homepage}\n\n${inPackages(`${folder}/LICENSE`)}`
}

/**
 * Adds `licences.md` to a release, and moves its source maps to a folder beside it, such as `dist-maps/`: neither the phone
 * apps nor the web server should contain them.
 */
export const releasePapers = (): Plugin => ({
  name: 'release-papers',
  apply: (_config, { command, mode }) => command === 'build' && mode !== 'demonstration',
  config: () => ({ build: { sourcemap: 'hidden', license: { fileName: LICENCES } } }),
  writeBundle({ dir = '' }, bundle) {
    appendFileSync(join(dir, LICENCES), iconLicence() + mp3Licence())
    const beside = `${dir}-maps`
    rmSync(beside, { recursive: true, force: true })
    for (const file of Object.keys(bundle).filter((name) => name.endsWith('.map'))) {
      mkdirSync(dirname(join(beside, file)), { recursive: true })
      renameSync(join(dir, file), join(beside, file))
    }
  },
})
