import { Failure, kindOf } from '@/kernel_module/tools/failure'
import { showToast } from '@/phone/screen'

const SERVER_ERROR = 500

/**
 * For requests that have failed whenever a response says so, be it a server error. Shows the page's own words, if it has some,
 * in place of the gateway's. Only a lost response leaves the outcome open.
 */
export const orSay =
  (title?: string) =>
  (reason: unknown): never => {
    const hasFailed = reason instanceof Failure && reason.status === SERVER_ERROR
    if (title && (hasFailed || kindOf(reason) === 'refused')) showToast({ title })
    throw hasFailed ? new Failure('refused') : reason
  }
