import type { Labels } from '../api/paths'
import { askLabels } from '../api/dictionary'
import { $mRouter } from '../common/router'
import { keptLabels } from '../tools/keptLabels'
import { loginFor } from './links'
import { getCurPath } from './util'

export { getShareUrl, type ShareRecord } from './share/shareLink'

const dictionaries = keptLabels('dictMap', askLabels)

/** The organisation's labels of one kind. Without an answer there are none, and the next call asks again. */
export const getDictMap = async (type: string): Promise<Labels> =>
  dictionaries.known(type) ?? dictionaries.fetch(type).catch(() => ({}))

/** For a visitor who taps what needs a login; afterwards this page opens again. */
export function goToLogin(): void {
  $mRouter.push(loginFor(getCurPath() ?? { route: '' }))
}
