import type { Labels } from '@/kernel_module/api/paths'
import { getStorage, setStorage } from '@/phone/storage'
import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { withId } from '../api/path'
import { $mRouter } from '../common/router'
import { currentUser } from '../tools/session'
import { together } from '../tools/together'
import { loginFor, targetFields } from './links'
import { getCurPath } from './util'

export interface ShareRecord {
  title: string
  imageUrl: string
  /** Address of the share landing page, which opens what was shared. */
  path: string
}

type Query = Record<string, unknown>

/** The link that opens a page for somebody else, in the sharer's organisation; the current page unless one is named. */
export function getShareUrl(
  regType: number | string = '',
  relationId: number | string = '',
  title = '',
  imageUrl = '',
  route?: string,
  query: Query = {},
  callback?: (share: ShareRecord) => void,
  handleUserId?: string,
): ShareRecord {
  const user = currentUser()
  const page = route ? { route, query } : (getCurPath() ?? { route: '', query: {} })
  const consultant = user.virtualHandleUserId || user.studentHandleUserId || user.handleUserId
  const fields = {
    ...targetFields(page),
    regType,
    licenseCode: user.ocode,
    handleUserId: handleUserId || consultant,
    recommendId: user.id,
    relationId,
    oid: user.oid,
    sid: user.sid,
  }
  const link = Object.entries(fields).map(([name, value]) => `${name}=${value ?? ''}`)
  const share = { title, imageUrl, path: `pages/share/share?${link.join('&')}` }
  callback?.(share)
  return share
}

const DICTIONARIES = 'dictMap'
const readDictionaries = () => getStorage<Record<string, Labels>>(DICTIONARIES) || {}

/** Each organisation has labels of its own; a login in another one empties the store. */
const fetchDictionary = together(
  async (type: string): Promise<Labels> => {
    const { ocode } = currentUser()
    const labels = (await getAction(withId(globel.getDict, type), {}, { isSilent: true })) ?? {}
    if (ocode === currentUser().ocode) setStorage(DICTIONARIES, { ...readDictionaries(), [type]: labels })
    return labels
  },
  (type) => `${currentUser().ocode}/${type}`,
)

/** The organisation's labels of one kind. Without an answer there are none, and the next call asks again. */
export const getDictMap = async (type: string): Promise<Labels> =>
  readDictionaries()[type] ?? fetchDictionary(type).catch(() => ({}))

/** For a visitor who taps what needs a login; afterwards this page opens again. */
export function goToLogin(): void {
  $mRouter.push(loginFor(getCurPath() ?? { route: '' }))
}
