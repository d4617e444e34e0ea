import type { Labels } from '../api/paths'
import { askLabels } from '../api/dictionary'
import { $mRouter } from '../common/router'
import { keptLabels } from '../tools/keptLabels'
import { loginFor } from './links'
import { getCurPath } from './util'

export { getShareUrl, type ShareRecord } from './share/shareLink'

const dictionaries = keptLabels('dictMap', askLabels)

/** The organisation's labels of one type. After a failure it returns none, and the next call tries again. */
export const getDictMap = async (type: string): Promise<Labels> =>
  dictionaries.known(type) ?? dictionaries.fetch(type).catch(() => ({}))

/** Opens the login page, which returns to this page afterwards. */
export function goToLogin(): void {
  $mRouter.push(loginFor(getCurPath() ?? { route: '' }))
}
