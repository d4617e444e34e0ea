import { registerPlugin } from '@capacitor/core'

export interface Box {
  top: number
  left: number
  width: number
  height: number
}

/**
 * What no plugin of package.json does: a plugin named "Shell" supplies it, written with the payment service's and
 * WeChat's own libraries. brands/shell.md tells how. A method rejects when the user cancels or the phone refuses. Files
 * are handed over as "file:" addresses.
 */
export interface Shell {
  /**
   * Opens the payment service with the gateway's parameters and answers when the money is paid. Where the user turned
   * back it rejects with the code "CANCELLED", and with no other: the app then asks whether it has been paid.
   */
  pay(order: { params: Record<string, unknown> }): Promise<Record<string, unknown>>

  wechatLogin(): Promise<{ code: string }>
  wechatProfile(): Promise<{ nickName: string; avatarUrl: string }>
  /** With `path` a mini-program card, with `href` a web card, else the picture alone. */
  wechatShare(share: {
    toMoments: boolean
    title: string
    imageUrl: string
    path?: string
    href?: string
  }): Promise<void>
  openMiniProgram(target: { appId: string; path: string }): Promise<void>
  /** The school's customer service; `session` tells it who asks, and whom. */
  openCustomerService(chat: { session: string }): Promise<void>

  /**
   * A web view over the app's own, without the native bridge; addresses are http or https. Answers when the page stands,
   * and rejects when it could not be loaded: the view is then closed again. Without `mayRecord` no page in it gets
   * microphone or camera, whatever the app itself has been allowed. On the iPhone a finger that begins within 20 px of the
   * left edge touches the app below, which goes back with it (edgeBack.ts).
   */
  openWebView(view: { id: string; url: string; box: Box; mayRecord: boolean }): Promise<void>
  moveWebView(view: { id: string; box: Box; isVisible: boolean }): Promise<void>
  closeWebView(view: { id: string }): Promise<void>
}

export const shell = registerPlugin<Shell>('Shell')
