/** The app's root element: the phone's screen, or a phone-wide column in a desktop browser. */
export const appFrame = (): HTMLElement => document.getElementById('app') ?? document.body
