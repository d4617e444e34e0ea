/** The build's settings; empty if the code runs without a build. */
export const settings = typeof __SETTINGS__ === 'undefined' ? ({} as typeof __SETTINGS__) : __SETTINGS__

/**
 * Completes a URL that starts with "/" with the app's origin. The demo backend has no `location`, but imports this file
 * through the list of endpoints.
 */
export const addressOf = (setting = '') =>
  (setting.startsWith('/') ? (globalThis.location?.origin ?? '') + setting : setting).replace(/\/$/, '')
