/** Reports the use of the app to the analytics collector, and most events to the gateway, too. */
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

/** in milliseconds */
const TIMEOUT = 5000

const copies: Properties[] = []
let isSending = false

/** One at a time: browsers only have a few connections to the gateway, and the page needs them. */
async function sendCopies(): Promise<void> {
  if (isSending) return
  isSending = true
  for (let data = copies.shift(); data; data = copies.shift()) {
    const copy = { url: globel.insertBak, data, timeout: TIMEOUT, withoutToken: true, isSilent: true }
    await $ajax.postJson(copy).catch(() => {})
  }
  isSending = false
}

/** Never throws: reporting must not disturb the user's action. */
function report(event: TrackedEvent, properties: Properties): void {
  if (!hasConsent()) return
  try {
    $sa.track(event, properties)
    properties.event = event
    // Copy the properties: the page may change them before the request is sent.
    copies.push({ ...properties })
    void sendCopies()
  } catch (error) {
    log.info('not tracked', error)
  }
}

function who() {
  const { sid, oid, id: userId, stuName, nickName, telphone: phone, teacher } = currentUser()
  const roleType = teacher ? 'counselor' : 'student'
  return { sid, oid, userId, userName: stuName || nickName, phone, roleType }
}

/** Data about the user and the app, without the fields that the caller has set. */
function whoAndWhere(given: Properties): Properties {
  const { virtualHandleUserId, recommendId } = currentUser()
  const { roleType, ...user } = who()
  const known = { ...user, coid: virtualHandleUserId || '', terminal: 'c_app', recommendId }
  const missing = Object.entries(known).filter(([name]) => !given[name])
  return { ...Object.fromEntries(missing), roleType }
}

/** For visits to an article or a class, counted with the mini program. The caller adds who recommended it. */
export const visitor = () => ({
  ...who(),
  coid: currentUser().onlyId || '',
  terminal: 'c_miniapp',
  recommendId: '',
  recommendName: '',
})

/** The data of a potential learner who came through a shared link. */
export function lead() {
  const { id: stuId, stuName, nickName, telphone, sid, oid } = currentUser()
  return { stuId, stuName, nickName, telphone, sid, oid }
}

/**
 * Reports with the user's data. It adds them to `properties` itself, because pages report the same object again when
 * they are left.
 */
export function saContainBase(event: TrackedEvent, properties: Properties = {}): void {
  report(event, Object.assign(properties, whoAndWhere(properties)))
}

/** Reports the properties unchanged. */
export const saCommonFunc = report

/** Reports to the collector only. */
export const saTrack = (event: TrackedEvent, properties?: Properties): void => $sa.track(event, properties)

/** Assigns all following events to this user. */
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

/** Reports how a visitor contacts an organisation's consultant. */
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

/** Staff looked at a student of a chat group. */
export const courseStudentWatch = (
  event: TrackedEvent,
  groupid: string,
  groupname: string,
  student: { id: string; name: string },
): void => report(event, { groupid, groupname, studentid: student.id, studentname: student.name })

/** Staff looked at a lesson of a chat group. */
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
