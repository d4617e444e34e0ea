import { currentUser, type UserInfo } from '../../tools/calls/session'

/** Where a learner's consultant is looked for, the first that is set counts. */
export type ConsultantField = 'virtualHandleUserId' | 'studentHandleUserId' | 'handleUserId'

const CONSULTANTS: ConsultantField[] = ['virtualHandleUserId', 'studentHandleUserId', 'handleUserId']

/** Whom the visitors of a shared page are looked after by: the sharer's own consultant. */
export function consultantOf(user: UserInfo = currentUser(), fields = CONSULTANTS): string {
  return fields.map((field) => user[field]).find(Boolean) ?? ''
}
