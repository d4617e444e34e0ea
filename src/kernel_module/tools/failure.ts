/** Why a call brought nothing. Whoever made it asks for the kind; the words are for the user. */
import { MessagingError, REFUSED } from '@/phone/messaging/errors'
import { NotHere } from '@/phone/shell'
import { log } from './log'

type FailureKind =
  /** A plain "no", the gateway's or one before it was asked: nothing has been done, and it can be tried again. */
  | 'refused'
  /** No answer, or that of a broken server: it may have been done all the same. */
  | 'unanswered'
  /** The session ended, or the user gave it up: nobody waits for it any more. */
  | 'ended'

export class Failure extends Error {
  override name = 'Failure'

  constructor(
    readonly kind: FailureKind,
    message = '',
    /** The HTTP status, where the answer had nothing else to say. */
    readonly status?: number,
  ) {
    super(message)
  }
}

/** There was no response at all: no connection, or a timeout. */
export class NoResponse extends Failure {
  constructor(message?: string) {
    super('unanswered', message)
  }
}

export const isOffline = (reason: unknown): boolean =>
  reason instanceof NoResponse || (reason instanceof MessagingError && reason.code === REFUSED.silence)

/** The call was refused because its session was over, and nobody has signed in again: nothing has been done. */
export class SessionOver extends Failure {
  constructor() {
    super('ended')
  }
}

/** The messaging service and the phone fail in their own ways. Whatever else is thrown is a fault of ours. */
export function kindOf(reason: unknown): FailureKind | 'fault' {
  if (reason instanceof Failure) return reason.kind
  if (reason instanceof NotHere) return 'refused'
  if (reason instanceof MessagingError) return reason.code === REFUSED.silence ? 'unanswered' : 'refused'
  return 'fault'
}

/** By which words it was refused; empty where it was not, or without a word. */
export const refusalText = (reason: unknown): string =>
  reason instanceof Failure && reason.kind === 'refused' && !reason.status ? reason.message : ''

/** The last stop of whatever was thrown. A call that failed has been noted and told already. */
export function logFault(text: string, reason: unknown): void {
  if (kindOf(reason) === 'fault') log.error(text, reason)
}
