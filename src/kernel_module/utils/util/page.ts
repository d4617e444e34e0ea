import { dial } from '@/phone/call'
import { setClipboard } from '@/phone/clipboard'
import { addressText, addToPageBelow, navigateBack, reloadPage, topPage } from '@/phone/pages'
import { hideLoading, showLoading, showToast } from '@/phone/screen'
import type { AnyQuery } from '../../common/pageQuery'
import { log } from '../../tools/log'

/** Shows the loading indicator with a title, or hides it without one. Requests have their own: see `underOverlay`. */
export function loading(title?: string, mask = false): void {
  if (title) showLoading({ title, mask })
  else hideLoading()
}

/** Opens the dialler, and then calls `done`. */
export async function makePhoneCall(phoneNumber?: string, done?: () => void): Promise<void> {
  if (!phoneNumber) return showToast({ title: '手机号码为空', icon: 'none' })
  await dial(phoneNumber).then(done, (error) => log.warn('could not dial', error))
}

/** Copies a text to the clipboard, and then calls `done`. */
export async function copyText(text: string, done?: () => void): Promise<void> {
  await setClipboard(text).then(done, (error) => log.warn('could not copy', error))
}

/** The top page's route with a leading "/", and its query; `undefined` while no page is open. */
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

/** Goes back one page and reloads it, with `handed` added to its query. */
export function routerBackRefreshLastPage(handed: AnyQuery = {}): void {
  addToPageBelow(handed)
  navigateBack({ success: () => reloadPage(topPage.value) })
}
