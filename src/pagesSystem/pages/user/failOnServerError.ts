import { Failure, kindOf } from '@/kernel_module/tools/failure'
import { showToast } from '@/phone/screen'

const SERVER_ERROR = 500

/**
 * For requests where a server error also means that nothing has changed: only a lost response leaves the outcome open.
 * `title` replaces the gateway's message.
 */
export const failOnServerError =
  (title?: string) =>
  (reason: unknown): never => {
    const hasFailed = reason instanceof Failure && reason.status === SERVER_ERROR
    if (title && (hasFailed || kindOf(reason) === 'refused')) showToast({ title })
    throw hasFailed ? new Failure('refused') : reason
  }
