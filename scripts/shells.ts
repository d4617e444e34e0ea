/** `BRAND=tollan npm run shells`: builds a brand's app, and creates its Android and iOS projects in shells/tollan. */
import { existsSync } from 'node:fs'
import { build } from 'vite'
import { chosenBrand } from '../brands/chosen'
import { buildSettings } from '../brands/settings'
import { makeShells } from './shells/makeShells'

function stop(reason: unknown): never {
  console.error(reason instanceof Error ? reason.message : reason)
  process.exit(1)
}

if (!process.env.BRAND) stop('Set the brand, as in BRAND=tollan npm run shells')
const brand = chosenBrand()
await build({ logLevel: 'warn' }).catch(stop)
await makeShells(brand, buildSettings('production')).catch(stop)
if (!existsSync(`brands/${brand}/google-services.json`))
  console.warn(
    `The Android app has no push notifications, because brands/${brand}/google-services.json is missing`,
  )
console.log(`
  For Android:           open shells/${brand}/android in Android Studio
  For iPhones, on a Mac: open shells/${brand}/ios/App/App.xcodeproj in Xcode
`)
