import { registerPlugin, type PluginListenerHandle } from '@capacitor/core'

export type Permission = 'notifications' | 'writePhotosAlbum'

export interface Box {
  top: number
  left: number
  width: number
  height: number
}

/** What the phone shows of the sound: on the lock screen, in a car. */
export interface MediaState {
  title: string
  /** of a book or a class, when the title is that of its part */
  artist?: string
  cover?: string
  isPlaying: boolean
  /** in seconds; the length is 0 until it is known */
  position: number
  duration: number
  rate: number
  hasPrevious: boolean
  hasNext: boolean
}

/** What it asks for, as do the buttons of a headset. */
export interface MediaRequest {
  action: 'play' | 'pause' | 'previous' | 'next' | 'seek'
  /** where to, of "seek" */
  seconds?: number
}

/**
 * What the Android and iOS shells bring beside the plugins of package.json: one plugin of their own named "Shell". One
 * that lets the app reach under the phone's bars, in a web view that reports no safe areas, also sets their sizes on the
 * document's root: `--safe-area-inset-top`, `-right`, `-bottom`, `-left`.
 * A method rejects when the user cancels or the phone refuses. Files are handed over as "file:" addresses.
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

  /** `isUndecided`: the user has never been asked. */
  permission(of: { permission: Permission }): Promise<{ isAllowed: boolean; isUndecided?: boolean }>
  askPermission(of: { permission: Permission }): Promise<{ isAllowed: boolean }>
  /**
   * The system's own page for the app. For notifications: Android 26 and later by package name, 21 to 25 by package
   * name and uid, else and on iOS the app's general settings.
   */
  openSettings(of: { permission: Permission | 'location' }): Promise<void>
  setBadge(badge: { count: number }): Promise<void>

  /** Opens the phone's own form for a new contact, filled in; answers when it has been saved. */
  addContact(person: { firstName: string; mobile: string; wechat: string }): Promise<void>

  saveToAlbum(picture: { uri: string }): Promise<void>
  /** Shows a file in the system's viewer, with the viewer's menu to pass it on. */
  openDocument(file: { uri: string }): Promise<void>

  /**
   * Only where the web view has no media controls of its own: shows the sound on the lock screen. Sound has to go on with
   * the screen off: on Android by a media service, for as long as `isPlaying`; on iOS by the background mode "audio".
   */
  showMedia(state: MediaState): Promise<void>
  addListener(event: 'mediaRequest', hear: (request: MediaRequest) => void): Promise<PluginListenerHandle>

  /**
   * A web view over the app's own, without the native bridge; addresses are http or https. Answers when the page stands,
   * and rejects when it could not be loaded: the view is then closed again. Without `mayRecord` no page in it gets
   * microphone or camera, whatever the app itself has been allowed.
   */
  openWebView(view: { id: string; url: string; box: Box; mayRecord: boolean }): Promise<void>
  moveWebView(view: { id: string; box: Box; isVisible: boolean }): Promise<void>
  closeWebView(view: { id: string }): Promise<void>

  /** Keychain or Keystore, never plain storage. */
  keepPassword(entry: { account: string; password: string }): Promise<void>
  readPassword(entry: { account: string }): Promise<{ password: string }>
  forgetPassword(entry: { account: string }): Promise<void>
}

export const shell = registerPlugin<Shell>('Shell')
