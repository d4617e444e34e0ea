/** The build's settings; outside a build there are none. */
export const settings = typeof __SETTINGS__ === 'undefined' ? ({} as typeof __SETTINGS__) : __SETTINGS__

/**
 * An address that begins with "/" belongs to the origin that the app itself came from. The demonstration platform,
 * which has none, reads the path catalogue, too.
 */
export const addressOf = (setting = '') =>
  (setting.startsWith('/') ? (globalThis.location?.origin ?? '') + setting : setting).replace(/\/$/, '')
