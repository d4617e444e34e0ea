import type { Labels } from '@/kernel_module/api/paths'
import { getStored, setStorage } from '@/phone/storage'
import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { withId } from '../api/path'
import { $mRouter } from '../common/router'
import { currentUser } from '../tools/calls/session'
import { together } from '../tools/together'
import { loginFor } from './links'
import { getCurPath } from './util'

export { getShareUrl, type ShareRecord } from './share/shareLink'

const DICTIONARIES = 'dictMap'
const readDictionaries = () => getStored(DICTIONARIES, {})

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
