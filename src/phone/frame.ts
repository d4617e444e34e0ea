/** Where everything of the app is drawn: the phone's screen, or the phone-wide column of a desktop browser. */
export const appFrame = (): HTMLElement => document.getElementById('app') ?? document.body
