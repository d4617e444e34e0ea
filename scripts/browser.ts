/**
 * The first step of `npm test`: says at once if the end-to-end tests would have no browser. On Debian, root gets the
 * browser and a Chinese font installed.
 */
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { findChromium, lookForChromium } from './chromium'

const hasChineseFont = () => !!spawnSync('fc-list', [':lang=zh'], { encoding: 'utf8' }).stdout?.trim()

const aptGet = (...args: string[]) =>
  spawnSync('apt-get', ['-qq', ...args], {
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    stdio: ['ignore', 'ignore', 'inherit'],
  })

if (existsSync('/etc/debian_version') && process.getuid?.() === 0) {
  const missing = [
    ...(lookForChromium() ? [] : ['chromium-headless-shell']),
    ...(hasChineseFont() ? [] : ['fonts-noto-cjk', 'fontconfig']),
  ]
  if (missing.length) {
    console.log(`Installing ${missing.join(', ')} ...`)
    aptGet('update')
    aptGet('install', '-y', '--no-install-recommends', ...missing)
  }
}
findChromium()
