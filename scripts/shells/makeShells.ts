/*
 * Turns one brand's settings into a web build and two native projects, all under `shells/<brand>`.
 * The order matters: the folder is emptied, Vite builds the web app into it, and Capacitor adds
 * the projects. Then the finishing functions edit the generated files, and the icons and splash
 * screens are made last. A failing step rejects the promise and leaves the folder half done.
 */
import { exec, execFile, type ExecException } from 'node:child_process'
import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { promisify } from 'node:util'
import { build } from 'vite'
import type { Brand, Environment } from '../../brands/brand'
import type { Settings } from '../../brands/settings'
import { dependencies } from '../../package.json'
import { finishAndroid } from './android'
import { iconOf } from './icon'
import { finishIos } from './ios'
import { connectWechat } from './iosWechat'

const WHITE = '#ffffff'

/** Capacitor's command line needs Node.js 22. Everything else runs on older versions, too. */
const [nodeVersion = 0] = process.versions.node.split('.').map(Number)
/**
 * On Node.js 20, npx also fetches `node@22` for the command. From 22 on, the empty entry just
 * leaves an extra space.
 */
const CAPACITOR = [
  'npx --yes',
  nodeVersion < 22 ? '--package=node@22' : '',
  `--package=@capacitor/cli@${dependencies['@capacitor/core']}`,
].join(' ')

/** Builds a brand's app, and creates its Android and iOS projects from scratch. */
export async function makeShells(
  brand: string,
  { wechatAppId, universalLink }: Pick<Settings, 'wechatAppId' | 'universalLink'>,
  root = process.cwd(),
): Promise<void> {
  const { environment } = (await import(`../../brands/${brand}/environment.ts`)) as {
    environment: Environment
  }
  const { brand: look } = (await import(`../../brands/${brand}/brand.ts`)) as { brand: Brand }
  // For `tollan` this is `app.school.tollan`: Android's code is then expected in
  // `app/school/tollan`, and iOS gets it as URL scheme.
  const id = `app.school.${brand}`
  const brandFolder = `${root}/brands/${brand}`
  const shells = `shells/${brand}`
  const options = { cwd: root, env: { ...process.env, BRAND: brand } }

  // Changes made by hand in these projects are lost. `force` accepts that the folder doesn't exist
  // yet.
  rmSync(`${root}/${shells}`, { recursive: true, force: true })
  // Not in `dist`: a web server may serve that folder, and learners would have the next version at once.
  await build({ root, logLevel: 'warn', build: { outDir: `${shells}/app` } })
  await promisify(exec)(`${CAPACITOR} --call="capacitor add android && capacitor add ios"`, options).catch(
    // Capacitor writes its errors to the standard output.
    (error: ExecException) => Promise.reject(new Error(`${error.stdout}${error.stderr}`)),
  )
  finishAndroid(`${root}/${shells}/android`, brandFolder, environment, id)
  finishIos(`${root}/${shells}/ios`, environment, id)
  // Must follow `finishIos`, which writes the URL types and the entitlements file that this
  // extends.
  if (universalLink) connectWechat(`${root}/${shells}/ios`, wechatAppId, universalLink)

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
  const assets = ['node_modules/@capacitor/assets/bin/capacitor-assets', 'generate', '--android', '--ios']
  // Gives, for example, `--splashBackgroundColor=#ffffff`. The relative paths hold because
  // `options` runs the tool in `root`.
  const given = Object.entries(pictures).map(([name, value]) => `--${name}=${value}`)
  await promisify(execFile)(process.execPath, [...assets, ...given], options)
}
