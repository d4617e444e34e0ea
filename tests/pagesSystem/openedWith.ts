import { id } from '../../demo/school/ids'

const packages = `/cdn/data/suit/TAOCAN2026?printing=${encodeURIComponent('2026春&秋')}`

/** What pages must be told to have something to show, besides a lesson. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesSystem/pages/user/resourcesdetail': { resourceId: id('package', 1) },
  '/pagesSystem/pages/user/selectSuit': { weburl: encodeURIComponent(packages) },
}
