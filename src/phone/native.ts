import { registerPlugin } from '@capacitor/core'

/** What WeChat does for the app: see wechatPlugin.ts. A method rejects if the user cancels or something fails. */
export interface Wechat {
  /**
   * Opens the payment app with the gateway's parameters and resolves once the money is paid. Rejects with the code
   * "CANCELLED" only if the user cancelled: after any other error, the app checks whether the order is paid.
   */
  pay(order: { params: Record<string, unknown> }): Promise<unknown>
  wechatLogin(): Promise<{ code: string }>
  /** `id`: the mini program's original id, such as "gh_0123456789ab" */
  openMiniProgram(target: { id: string; path: string }): Promise<unknown>
}

/** A plugin that a school can add for its customer service: see brands/README.md. */
export interface Shell {
  /** Opens the chat with the school's customer service. `session` identifies the learner and their consultant. */
  openCustomerService(chat: { session: string }): Promise<void>
}

export const shell = registerPlugin<Shell>('Shell')
