/**
 * `BRAND=tollan npm run drawings -- FOLDER`: writes the app's own pictures, as the demo backend draws them. With FOLDER as
 * its root, a static host has all that the app needs until the school has its own. Files that exist stay as they are.
 */
import { existsSync, mkdirSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { chromium } from '@playwright/test'
import type { Brand, Environment } from '../brands/brand'
import { chosenBrand } from '../brands/chosen'
import { appPicture } from '../demo/static/appPictures'
import { chromiumArgs, findChromium } from './chromium'
import { staticPictures } from './staticPictures'

const [folder] = process.argv.slice(2)
if (!folder) {
  console.error('Name a folder, as in BRAND=tollan npm run drawings -- /srv/static')
  process.exit(1)
}

const brandFolder = `../brands/${chosenBrand()}`
const { brand }: { brand: Brand } = await import(`${brandFolder}/brand.ts`)
const { environment }: { environment: Environment } = await import(`${brandFolder}/environment.ts`)
const paths = [
  ...staticPictures(brand.staticCode).map((path) => `${environment.staticFolder}/${path}`),
  '/data/img/defaultTeacherPhoto.png',
].filter((path) => !existsSync(join(folder, path)))

const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumArgs })
const page = await browser.newPage({ viewport: { width: 1600, height: 2400 } })
for (const path of paths) {
  const file = join(folder, path)
  mkdirSync(dirname(file), { recursive: true })
  await page.setContent(`<body style="margin: 0">${appPicture(path)}`)
  const type = path.endsWith('.jpg') ? 'jpeg' : 'png'
  await page.locator('svg').first().screenshot({ path: file, type, omitBackground: true })
}
await browser.close()
console.log(`Drew ${paths.length} pictures in ${folder}`)
