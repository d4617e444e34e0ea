import { execFile } from 'node:child_process'
import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { promisify } from 'node:util'
import type { Brand, Environment } from '../../brands/brand'
import { finishAndroid } from './android'
import { iconOf } from './icon'
import { finishIos } from './ios'

const WHITE = '#ffffff'

/**
 * Creates a brand's Android and iOS projects from scratch, with the app in `dist`. WeChat returns to the app through a URL
 * scheme named after `wechatAppId`.
 */
export async function makeShells(brand: string, wechatAppId: string, root = process.cwd()): Promise<void> {
  const { environment } = (await import(`../../brands/${brand}/environment.ts`)) as {
    environment: Environment
  }
  const { brand: look } = (await import(`../../brands/${brand}/brand.ts`)) as { brand: Brand }
  const brandFolder = `${root}/brands/${brand}`
  const shells = `shells/${brand}`
  const run = (tool: string, ...given: string[]) =>
    promisify(execFile)(process.execPath, [`node_modules/@capacitor/${tool}`, ...given], {
      cwd: root,
      env: { ...process.env, BRAND: brand },
    })

  rmSync(`${root}/${shells}`, { recursive: true, force: true })
  await Promise.all(['android', 'ios'].map((platform) => run('cli/bin/capacitor', 'add', platform)))
  finishAndroid(`${root}/${shells}/android`, brandFolder, environment)
  finishIos(`${root}/${shells}/ios`, environment, [`app.school.${brand}`, wechatAppId])

  mkdirSync(`${root}/${shells}/pictures`)
  writeFileSync(`${root}/${shells}/pictures/logo.svg`, iconOf(brandFolder, look, environment))
  const pictures = {
    assetPath: `${shells}/pictures`,
    androidProject: `${shells}/android`,
    iosProject: `${shells}/ios/App`,
    iconBackgroundColor: look.accent,
    splashBackgroundColor: WHITE,
    splashBackgroundColorDark: WHITE,
  }
  await Promise.all([
    run(
      'assets/bin/capacitor-assets',
      'generate',
      '--android',
      '--ios',
      ...Object.entries(pictures).map(([name, value]) => `--${name}=${value}`),
    ),
    // On a Mac, `add` has already installed the libraries, but for the iOS version before `finishIos`.
    run('cli/bin/capacitor', 'update', 'ios'),
  ])
}
