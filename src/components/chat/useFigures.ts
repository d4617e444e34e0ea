import { shallowReactive } from 'vue'
import { getAction, postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { ScheduleReport, StationMatch } from '@/kernel_module/api/paths'
import { kindOf } from '@/kernel_module/tools/failure'
import { urlParamHash } from '@/kernel_module/utils/util'
import { messageIdOf } from '@/kernel_module/utils/learn-chat/sameMessage'
import type { ConversationMessage } from '@/kernel_module/utils/learn-chat/types'
import { onOnline } from '@/phone/timing'

export interface Figures {
  report?: ScheduleReport
  match?: StationMatch
}

/** The user didn't ask for these figures, so a failure shows no toast. */
const quietly = { isSilent: true }

async function load({ MsgContent }: ConversationMessage): Promise<Figures | undefined> {
  const ids = urlParamHash(MsgContent?.linkUrl ?? '')
  if (MsgContent?.Data === 'Report' && ids.scheduleId) {
    const path = withId(globel.getScheduleReport, ids.planclassesId, ids.classesId, ids.scheduleId)
    return { report: (await getAction(path, {}, quietly)) ?? undefined }
  }
  if (MsgContent?.Data === 'Job' && ids.stationId) {
    const path = withId(globel.getStationMatchReport, ids.stationId)
    return { match: (await postAction(path, {}, quietly)) ?? undefined }
  }
  return undefined
}

/**
 * The figures on report and job cards. Each card requests them until it has a response, however often its row is
 * rendered.
 */
export function useFigures() {
  const figures = shallowReactive(new Map<string, Figures>())
  const asked = new Set<string>()
  /** Messages whose request got no response. */
  const missed = new Set<ConversationMessage>()

  function figuresOf(message: ConversationMessage): Figures | undefined {
    const { MsgContent } = message
    const id = messageIdOf(message) ?? ''
    // A card gets its link once its sender is known to be staff.
    if (MsgContent?.linkUrl && !asked.has(id)) {
      asked.add(id)
      load(message).then(
        (found) => found && figures.set(id, found),
        (reason) => kindOf(reason) === 'unanswered' && asked.delete(id) && missed.add(message),
      )
    }
    return figures.get(id)
  }
  onOnline(() => missed.forEach(figuresOf))

  return figuresOf
}
