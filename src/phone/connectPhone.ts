import { isIosApp, isNative } from './device'
import { openAddress, pressBack } from './pages'

/**
 * Handles the phone's back key and links with the app's own scheme: "app.school.name://pages/share/share?…" opens like
 * a shared link, even if it started the app. WeChat's return to the iPhone app arrives here, too, but names no page.
 * If Android has closed the app behind the camera, the photo arrives at this start.
 */
export async function connectPhone(): Promise<void> {
  if (!isNative()) return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', pressBack)
  await App.addListener('appUrlOpen', ({ url }) => {
    const address = url.replace(/^[^:]*:\/*/, '')
    if (address) openAddress(address)
  })
  await App.addListener('appRestoredResult', async (result) =>
    (await import('./lostPhoto')).keepPhoto(result),
  )
  if (isIosApp()) (await import('./edgeBack')).goBackFromEdge()
  else await (await import('./permissionReason')).explainPrompts()
}
