/** Why the service refuses a call, in `code`. */
export const REFUSED = {
  /** the content of a message is not allowed */
  content: 80001,
  /** there is no such group */
  group: 10015,
  /** the signature does not fit the user */
  signature: 70001,
  /** the user has signed in on another phone meanwhile */
  device: 70002,
  /** no answer came in time */
  silence: 60001,
} as const

export class MessagingError extends Error {
  override name = 'MessagingError'

  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message)
  }
}

/** No answer came: nobody knows whether it has been done. */
export const silence = (message = '网络不给力，请稍后再试') => new MessagingError(REFUSED.silence, message)
