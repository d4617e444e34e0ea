import { isIosApp } from './device'

/** Opens a web page in the phone's browser. Only the iPhone app has the plugin: see capacitor.config.ts. */
export async function openBrowser(url: string): Promise<void> {
  if (!isIosApp()) {
    window.open(url, '_blank', 'noopener')
    return
  }
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}
