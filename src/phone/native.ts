import { registerPlugin } from '@capacitor/core'

export interface Box {
  top: number
  left: number
  width: number
  height: number
}

/**
 * Native functions that no plugin in package.json offers. A plugin named "Shell" supplies them, built with the payment
 * service's and WeChat's own libraries: see brands/shell.md. A method rejects when the user cancels or the phone
 * refuses. Files are passed as "file:" URIs.
 */
export interface Shell {
  /**
   * Opens the payment service with the gateway's parameters and resolves once the money is paid. Rejects with the code
   * "CANCELLED" only if the user cancelled: after any other error, the app checks whether the order is paid.
   */
  pay(order: { params: Record<string, unknown> }): Promise<Record<string, unknown>>

  wechatLogin(): Promise<{ code: string }>
  wechatProfile(): Promise<{ nickName: string; avatarUrl: string }>
  /** Shares a mini-program card if there is a `path`, a web card if there is an `href`, otherwise only the picture. */
  wechatShare(share: {
    toMoments: boolean
    title: string
    imageUrl: string
    path?: string
    href?: string
  }): Promise<void>
  openMiniProgram(target: { appId: string; path: string }): Promise<void>
  /** Opens the school's customer service chat. `session` identifies the learner and their consultant. */
  openCustomerService(chat: { session: string }): Promise<void>

  /**
   * Opens a web view over the app's own, without the native bridge. Only http and https. Resolves once the page has
   * loaded. If it can't be loaded, closes the view and rejects. Without `mayRecord`, its pages can't use the microphone
   * or camera, even if the app may. On iPhones, touches that start within 20 px of the left edge go to the app below,
   * for its back gesture (edgeBack.ts).
   */
  openWebView(view: { id: string; url: string; box: Box; mayRecord: boolean }): Promise<void>
  moveWebView(view: { id: string; box: Box; isVisible: boolean }): Promise<void>
  closeWebView(view: { id: string }): Promise<void>
}

/** The functions that the demonstration replaces in a browser. */
export type Outside = Omit<Shell, `${'open' | 'move' | 'close'}WebView`>

export const shell = registerPlugin<Shell>('Shell')
