/**
 * What every call of the gateway says of itself. The early calls of a cold start are made by the same rules, so nothing
 * here may bring the rest of the request core along.
 */
import { settings } from '../../common/settings'
import type { UserInfo } from './session'

export const FORM = 'application/x-www-form-urlencoded;charset=UTF-8'
export const TIMEOUT = 30_000

interface Caller {
  /** The school's code and id. */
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

/** The app's own name at the token endpoint. */
export const clientHeaders = () => ({ Authorization: `Basic ${btoa(settings.clientCredential)}` })

export const VISITOR_GRANT = 'stu_app_anonymous'

/**
 * The school that a session belongs to. In a school's own app (`own`) a visitor is that school's; a learner may have
 * been led into another one by a link.
 */
export const schoolOf = ({ telphone, ocode, licenseCode }: UserInfo, own: string): string =>
  (!telphone && own) || ocode || licenseCode || own
