/** The staff's class groups: one per subject of each class that they lead. */
import type { Call } from '../../lib/gateway'
import { groupIdOf } from '../../school/chats'
import { type PlanClass, type Subject, studyOf } from '../../school/classes'

export interface Group {
  plan: PlanClass
  subject: Subject
}

/**
 * A class with three subjects gives three groups. Finished classes drop out, so groupWith refuses
 * their groups too.
 */
export const groupsOf = ({ org, user }: Call): Group[] =>
  studyOf(org)
    .plans.filter(({ isFinished, headTeacher }) => !isFinished && headTeacher.id === user.id)
    .flatMap((plan) => plan.subjects.map((subject) => ({ plan, subject })))

export const idOf = ({ plan, subject }: Group) => groupIdOf(plan.id, subject.id)

/**
 * Searches only the groups that the user leads, which makes it the permission check for handlers
 * that take a group id.
 */
export const groupWith = (call: Call, groupId = ''): Group =>
  groupsOf(call).find((group) => idOf(group) === groupId) ?? call.fail(0, '班群不存在')
