import { $ajax } from '../tools/calls/ajax'
import type { CallOptions } from '../tools/calls/gatewayCall'
import type { Path } from './path'

export { underOverlay } from '../tools/calls/gatewayCall'

interface Call {
  <T>(url: Path<T>, data?: object, options?: CallOptions): Promise<T | null>
  /** A path without a type: nobody reads the response. */
  (url: string, data?: object, options?: CallOptions): Promise<unknown>
}

/**
 * Sends a request to the gateway: `getAction(globel.getLive)`. The path determines the type of the response, which may
 * be `null`. Wrap the call in `underOverlay(…)` to show that the learner waits for it.
 */
export const getAction: Call = (url: string, data?: object, options?: CallOptions) =>
  $ajax.get<never>({ url, data, ...options })

export const postAction: Call = (url: string, data?: object, options?: CallOptions) =>
  $ajax.post<never>({ url, data, ...options })

export const postJson: Call = (url: string, data?: object, options?: CallOptions) =>
  $ajax.postJson({ url, data, ...options })

/** Loads a document from the static host, by its full URL. */
export const getOss = <T = unknown>(url: string, options?: { isSilent?: boolean }) =>
  $ajax.getOss<T>({ url, ...options })

/** Downloads a file to the device, by its full URL. */
export const downOss = (url: string) => $ajax.downOss({ url })
