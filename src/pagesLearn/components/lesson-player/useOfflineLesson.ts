/*
 * Supplies `useLesson` with its own check, which settles on a record, finds something to play for
 * it and adds the position kept on this phone. The resulting player feeds `useLessonVideo`, whose
 * position is written back to the storage, where the next check reads it.
 */
import { onScopeDispose, watch } from 'vue'
import { postAction } from '@/kernel_module/api/api'
import { getVideo } from '@/kernel_module/api/getVideo'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { LessonSession, LessonSource } from '@/kernel_module/api/paths'
import { RECORDED } from '@/kernel_module/common/lessonState'
import { useOfflineVideoStore } from '@/kernel_module/store/modules/classesOfflineVideo'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { kindOf } from '@/kernel_module/tools/failure'
import { log } from '@/kernel_module/tools/log'
import { usePageOptions } from '@/phone/pages'
import { getStored, setStorage } from '@/phone/storage'
import { openVideoFile } from '@/phone/videoFiles'
import { useLesson } from './useLesson'
import { useLessonVideo } from './useLessonVideo'

/** Milliseconds that a downloaded lesson waits for the gateway. */
const PATIENCE = 4000

const readPlaces = () => getStored('offlineWatchTime', {})

/**
 * Plays a lesson from the downloaded file, from where it was left on this phone. Without a file, it streams the lesson.
 */
export function useOfflineLesson() {
  const { classesId = '', scheduleId = '' } = usePageOptions('ACTIVITY_ALI_OFFLINE')
  const listed = useOfflineVideoStore().classVideoMap[classesId]?.scheduleList
  const stored = listed?.find((one) => one.scheduleId === scheduleId)
  // Holds the promise and not the file, so `release` also works while the file is still being
  // opened.
  let opened: ReturnType<typeof openVideoFile> | undefined
  const release = () => void opened?.then((file) => file?.release())

  /** A downloaded lesson also plays offline. Only a refusal by its own school prevents that. */
  async function checked(): Promise<LessonSession | null> {
    // A lesson stored under another `oid` is played from its stored record, without asking the
    // gateway.
    if (stored?.oid && stored.oid !== currentUser().oid) return stored
    const check = postAction(withId(globel.checkSchedule, classesId, scheduleId), {}, { isSilent: !!stored })
    if (!stored) return check
    // Whichever settles first wins. If the gateway takes longer than 4 seconds, the stored record
    // is used, and a refusal that arrives later has no effect on this check.
    const patience = new Promise<LessonSession>((resolve) => setTimeout(resolve, PATIENCE, stored))
    return Promise.race([check, patience]).catch((reason) => {
      // An unanswered request falls back to the stored record. Other failures, such as a refusal,
      // are passed on and keep the lesson from opening.
      if (kindOf(reason) === 'unanswered') return stored
      throw reason
    })
  }

  async function sourcesOf(vid: string): Promise<LessonSource[]> {
    // The check can run again when the session refreshes, so the file of the previous run is
    // released before another one is opened.
    release()
    // The handler logs the error and yields undefined, which leads to streaming below instead of
    // failing the check.
    opened = openVideoFile(vid).catch((error) => void log.warn('download not opened', error))
    const file = await opened
    if (file) return [{ url: file.address, type: '已下载' }]
    return (await getVideo({ vid })).src.slice(0, 1).map((url) => ({ url, type: '在线' }))
  }

  async function check(): Promise<LessonSession | null> {
    const session = await checked()
    if (!session?.plVid) return session
    const list = await sourcesOf(session.plVid)
    // `RECORDED` makes `useLessonVideo` treat the list as playable whatever status the record has.
    // The position from this phone replaces the one in the record, and a lesson without one starts
    // at 0.
    return { ...session, list, activityStatus: RECORDED, lastWatchTime: readPlaces()[scheduleId] ?? 0 }
  }

  const player = useLesson({ check, isSilent: !!stored })
  const media = useLessonVideo(player, { isAlone: true })
  // An undefined position is skipped, so the stored one survives until the video has a length.
  // 83.7 is kept as 83, and other lessons keep their entries.
  watch(media.place, (place) => {
    if (place !== undefined)
      setStorage('offlineWatchTime', { ...readPlaces(), [scheduleId]: Math.floor(place) })
  })
  onScopeDispose(release)

  return { player, media }
}
