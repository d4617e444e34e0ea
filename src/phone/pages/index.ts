/** The page stack, and the hooks for pages. */
export { addressText, browserAddress, parseAddress } from './address'
export { interceptBack } from './back'
export * from './hooks'
export * from './stack'
export type * from './types'
