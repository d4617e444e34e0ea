import { currentUser, type UserInfo } from '../../tools/calls/session'

/** Fields for the learner's consultant. The first one that is set counts. */
export type ConsultantField = 'virtualHandleUserId' | 'studentHandleUserId' | 'handleUserId'

const CONSULTANTS: ConsultantField[] = ['virtualHandleUserId', 'studentHandleUserId', 'handleUserId']

/** The learner on their own posters. Those whom the school has enrolled often have no nickname, only a real name. */
export function posterSharer() {
  const { nickName, stuName, photo } = currentUser()
  return { name: nickName || stuName, photo }
}

/** The consultant who takes care of visitors from a shared page: the sharer's own. */
export function consultantOf(user: UserInfo = currentUser(), fields = CONSULTANTS): string {
  return fields.map((field) => user[field]).find(Boolean) ?? ''
}
