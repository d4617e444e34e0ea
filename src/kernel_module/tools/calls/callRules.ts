/**
 * Headers and limits of all gateway requests. `src/early` uses them, too, before the app's code has loaded, so don't
 * import the rest of the request core here.
 */
import { settings } from '../../common/settings'
import type { UserInfo } from './session'

export const FORM = 'application/x-www-form-urlencoded;charset=UTF-8'
export const TIMEOUT = 30_000

interface Caller {
  /** the school's code and id */
  ocode?: string
  oid?: string
  token?: string
}

export const callerHeaders = ({ ocode, oid, token }: Caller): Record<string, string> => ({
  device: 'mobile',
  ...(ocode && { ocode }),
  ...(oid && { oid }),
  ...(token && { Authorization: `Bearer ${token}` }),
})

/** Identifies the app at the token endpoint. */
export const clientHeaders = () => ({ Authorization: `Basic ${btoa(settings.clientCredential)}` })

export const VISITOR_GRANT = 'stu_app_anonymous'

/**
 * The school that a session belongs to. In a school's own build (`own`), visitors belong to that school; a link may
 * have led a learner into another one.
 */
export const schoolOf = ({ telphone, ocode, licenseCode }: UserInfo, own: string): string =>
  (!telphone && own) || ocode || licenseCode || own
