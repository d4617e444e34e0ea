/** Why a request failed. Callers check the kind; the message is for the user. */
import { NotHere } from '@/phone/errors'
import { MessagingError, REFUSED } from '@/phone/messaging/errors'
import { log } from './log'

type FailureKind =
  /** Refused by the gateway or by the app: nothing was processed, and the user can try again. */
  | 'refused'
  /** No response, or a server error: the request may have been processed. */
  | 'unanswered'
  /** The session ended or the user cancelled: nobody waits for the response any more. */
  | 'ended'

export class Failure extends Error {
  override name = 'Failure'

  constructor(
    readonly kind: FailureKind,
    message = '',
    /** the HTTP status, if the response had no text */
    readonly status?: number,
  ) {
    super(message)
  }
}

/** There was no response at all: offline, or a timeout. */
export class NoResponse extends Failure {
  constructor(message?: string) {
    super('unanswered', message)
  }
}

export const isOffline = (reason: unknown): boolean =>
  reason instanceof NoResponse || (reason instanceof MessagingError && reason.code === REFUSED.silence)

/**
 * The gateway refused the request because the session was over, and nobody has signed in again. Nothing was processed.
 */
export class SessionOver extends Failure {
  constructor() {
    super('ended')
  }
}

/** Also maps the errors of the messaging service and the phone. Anything else is a bug in the app. */
export function kindOf(reason: unknown): FailureKind | 'fault' {
  if (reason instanceof Failure) return reason.kind
  if (reason instanceof NotHere) return 'refused'
  if (reason instanceof MessagingError) return reason.code === REFUSED.silence ? 'unanswered' : 'refused'
  return 'fault'
}

/** The text with which the gateway refused a request. Empty for other failures, or if it gave none. */
export const refusalText = (reason: unknown): string =>
  reason instanceof Failure && reason.kind === 'refused' && !reason.status ? reason.message : ''

/** Logs bugs only: failed requests have been logged and shown to the user already. */
export function logFault(text: string, reason: unknown): void {
  if (kindOf(reason) === 'fault') log.error(text, reason)
}
