import { id } from '../../demo/school/ids'

/** What pages must be told to have something to show. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesJob/pages/liveRoomDetail/liveRoomDetail': { id: id('liveRoomzhixing', 1) },
}
