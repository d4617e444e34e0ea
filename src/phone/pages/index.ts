/** The page stack and what a page can listen to. */
export { addressText, browserAddress, parseAddress } from './address'
export { interceptBack } from './back'
export * from './hooks'
export * from './stack'
export type * from './types'
