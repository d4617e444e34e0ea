/** What the app reports of its use: to the analytics collector, and most of it to the gateway as well. */
import { globel } from '../api/globel'
import { hasConsent } from '../common/consent'
import { $ajax } from '../tools/calls/ajax'
import { log } from '../tools/log'
import { currentUser } from '../tools/calls/session'
import { formatTime } from '../utils/util'
import { $sa } from './collector'
import type { TrackedEvent } from './trackedEvents'

export { $sa }
export type { TrackedEvent }

type Properties = Record<string, unknown>

/** Reporting never gets in the way of what the user does. */
function report(event: TrackedEvent, properties: Properties): void {
  if (!hasConsent()) return
  try {
    $sa.track(event, properties)
    properties.event = event
    // A copy: the page goes on with its record, which may be sent only later.
    const copy = { url: globel.insertBak, data: { ...properties }, withoutToken: true, isSilent: true }
    $ajax.postJson(copy).catch(() => {})
  } catch (error) {
    log.info('not tracked', error)
  }
}

function who() {
  const { sid, oid, id: userId, stuName, nickName, telphone: phone, teacher } = currentUser()
  const roleType = teacher ? 'counselor' : 'student'
  return { sid, oid, userId, userName: stuName || nickName, phone, roleType }
}

/** Who does it, as far as the caller does not say so himself. */
function whoAndWhere(given: Properties): Properties {
  const { virtualHandleUserId, recommendId } = currentUser()
  const { roleType, ...user } = who()
  const known = { ...user, coid: virtualHandleUserId || '', terminal: 'c_app', recommendId }
  const missing = Object.entries(known).filter(([name]) => !given[name])
  return { ...Object.fromEntries(missing), roleType }
}

/**
 * Who looks at an article or a class; it is for the caller to say who has recommended it. These visits are counted with
 * those from the mini program.
 */
export const visitor = () => ({
  ...who(),
  coid: currentUser().onlyId || '',
  terminal: 'c_miniapp',
  recommendId: '',
  recommendName: '',
})

/** Who may become a learner because somebody has shared a link. */
export function lead() {
  const { id: stuId, stuName, nickName, telphone, sid, oid } = currentUser()
  return { stuId, stuName, nickName, telphone, sid, oid }
}

/**
 * Reports with the user's data. They are written into `properties`: a later report of the same record, which pages
 * make when they are left, has them too.
 */
export function saContainBase(event: TrackedEvent, properties: Properties = {}): void {
  report(event, Object.assign(properties, whoAndWhere(properties)))
}

/** Reports the properties as they are. */
export const saCommonFunc = report

/** Reports to the collector only. */
export const saTrack = (event: TrackedEvent, properties?: Properties): void => $sa.track(event, properties)

/** From here on, what is reported is this user's. */
export function saLogin(userId?: string): void {
  $sa.login(userId)
  $sa.start()
}

export interface Consultant {
  teacherId?: string
  teacherName?: string
  orgId?: string
  orgName?: string
}

/** How a visitor gets in touch with an organisation's consultant. */
const contact =
  (event: string) =>
  ({ teacherId, teacherName, orgId, orgName }: Consultant): void =>
    $sa.track(event, {
      Consultant_ID: teacherId,
      Consultant_name: teacherName,
      Organization_ID: orgId,
      Name_of_organization: orgName,
      time: formatTime(new Date()),
    })

export const saCallUp = contact('callUp')
export const saCopyWeChat = contact('copyWeChat')
export const saConsultMap = contact('consultMap')
export const saTaggingPoint = contact('taggingPoint')
export const saReliableAdvice = contact('reliableAdvice')

/** On the staff workbench: a student of a chat group was looked at. */
export const courseStudentWatch = (
  event: TrackedEvent,
  groupid: string,
  groupname: string,
  student: { id: string; name: string },
): void => report(event, { groupid, groupname, studentid: student.id, studentname: student.name })

/** On the staff workbench: a lesson of a chat group was looked at. */
export const courseScheduleWatch = (
  event: TrackedEvent,
  groupid: string,
  groupname: string,
  { id, name, classesId, classesName }: { id: string; name: string; classesId: string; classesName: string },
): void =>
  report(event, {
    groupid,
    groupname,
    classesid: classesId,
    classesname: classesName,
    scheduleid: id,
    schedulename: name,
  })
