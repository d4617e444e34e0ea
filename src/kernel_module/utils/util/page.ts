import { dial } from '@/phone/call'
import { setClipboard } from '@/phone/clipboard'
import { addressText, addToPageBelow, navigateBack, reloadPage, topPage } from '@/phone/pages'
import { hideLoading, showLoading, showToast } from '@/phone/screen'
import type { AnyQuery } from '../../common/pageQuery'
import { log } from '../../tools/log'

/** Shows the loading indicator with a title, hides it without one. Requests count their own: see the request core. */
export function loading(title?: string, mask = false): void {
  if (title) showLoading({ title, mask })
  else hideLoading()
}

/** Dials the number; `done` hears of it once the dialler has opened. */
export async function makePhoneCall(phoneNumber?: string, done?: () => void): Promise<void> {
  if (!phoneNumber) return showToast({ title: '手机号码为空', icon: 'none' })
  await dial(phoneNumber).then(done, (error) => log.warn('could not dial', error))
}

/** Puts the text on the clipboard; `done` hears of it when that worked. */
export async function copyText(text: string, done?: () => void): Promise<void> {
  await setClipboard(text).then(done, (error) => log.warn('could not copy', error))
}

/** The page on top with a leading "/" and its query; nothing while no page is open. */
export function getCurPath(): { route: string; query: Record<string, string> } | undefined {
  const page = topPage.value
  return page && { route: `/${page.route}`, query: page.options }
}

export function getCurrentPageUrl(): string {
  return topPage.value?.route ?? ''
}

export function getCurrentPageUrlWithArgs(): string {
  const page = topPage.value
  return page ? addressText(page.route, page.options) : ''
}

/** Goes back one page, which then loads as if it had just been opened, with what is `handed` to it among its options. */
export function routerBackRefreshLastPage(handed: AnyQuery = {}): void {
  addToPageBelow(handed)
  navigateBack({ success: () => reloadPage(topPage.value) })
}
