/** Why the service refuses a request, as its error's `code`. */
export const REFUSED = {
  /** the message contains something that is not allowed */
  content: 80001,
  /** the group doesn't exist */
  group: 10015,
  /** the group has as many members as the school's plan allows */
  full: 10014,
  /** the signature doesn't match the user */
  signature: 70001,
  /** the user has signed in on another phone */
  device: 70002,
  /** no response in time */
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

/** There was no response, so the request may or may not have been carried out. */
export const silence = (message = '网络不给力，请稍后再试') => new MessagingError(REFUSED.silence, message)
