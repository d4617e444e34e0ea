/** `BRAND=tollan npm run shells`: builds a brand's app, and creates its Android and iOS projects in shells/tollan. */
import { chosenBrand } from '../brands/chosen'
import { buildSettings } from '../brands/settings'
import { version as wechatVersion } from '../node_modules/@capgo/capacitor-wechat/package.json'
import { makeShells } from './shells/makeShells'
import { missingIn } from './shells/missing'

/**
 * Prints just the message of an `Error`, without its stack, and ends the process with exit code 1.
 */
function stop(reason: unknown): never {
  console.error(reason instanceof Error ? reason.message : reason)
  process.exit(1)
}

// An empty BRAND stops here too, before `makeShells` deletes or builds anything.
if (!process.env.BRAND) stop('Set the brand, as in BRAND=tollan npm run shells')
const brand = chosenBrand()
try {
  const settings = buildSettings('production')
  await makeShells(brand, settings)
  // These lines only warn: both projects exist by now, and the exit code stays 0.
  for (const line of missingIn(`brands/${brand}`, settings, wechatVersion)) console.warn(line)
} catch (reason) {
  stop(reason)
}
console.log(`
  For Android:           open shells/${brand}/android in Android Studio
  For iPhones, on a Mac: open shells/${brand}/ios/App/App.xcodeproj in Xcode
`)
