import { $ajax } from '../tools/calls/ajax'
import type { CallOptions } from '../tools/calls/gatewayCall'
import type { Path } from './path'

export { underOverlay } from '../tools/calls/gatewayCall'

interface Call {
  <T>(url: Path<T>, data?: object, options?: CallOptions): Promise<T | null>
  /** A key without a type: nobody reads the answer. */
  (url: string, data?: object, options?: CallOptions): Promise<unknown>
}

/**
 * The gateway, by the keys of its catalogue: `getAction(globel.getLive)`. What comes back has the type that the key
 * carries; any of it may be `null`. Calls are quiet: `underOverlay(…)` around one says that the learner waits for it.
 */
export const getAction: Call = (url: string, data?: object, options?: CallOptions) =>
  $ajax.get<never>({ url, data, ...options })

export const postAction: Call = (url: string, data?: object, options?: CallOptions) =>
  $ajax.post<never>({ url, data, ...options })

export const postJson: Call = (url: string, data?: object, options?: CallOptions) =>
  $ajax.postJson({ url, data, ...options })

/** A document of the static host, by its full address. */
export const getOss = <T = unknown>(url: string, options?: { isSilent?: boolean }) =>
  $ajax.getOss<T>({ url, ...options })

/** Brings a file to the device, by its full address. */
export const downOss = (url: string) => $ajax.downOss({ url })
