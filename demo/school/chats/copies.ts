/** The gateway's copies of messages that went through the messaging service. Pages show them as the chat's history. */
import type { StoredChatMessage } from '../../../src/kernel_module/api/paths'
import { kept } from '../../lib/state'
import { id } from '../ids'
import { classOf, talkersIn } from '../liveLesson'
import type { User } from '../people'
import type { School } from '../school'
import { now } from '../time'
import { lessonTalk } from './lessonTalk'

const copiesOf = kept((_school: School) => new Map<string, StoredChatMessage[]>())

/** For a lesson: what the class has written up to now. */
function earlier(school: School, conversationId: string): StoredChatMessage[] {
  const lesson = classOf(school, conversationId)
  return lesson ? lessonTalk(lesson.org, lesson.lesson, talkersIn(school, conversationId)) : []
}

export function copiesIn(school: School, conversationId: string): StoredChatMessage[] {
  const all = copiesOf(school)
  const copies = all.get(conversationId) ?? earlier(school, conversationId)
  all.set(conversationId, copies)
  return copies
}

export function keepCopy(
  school: School,
  conversationId: string,
  by: User,
  { sysType, messBody }: Pick<StoredChatMessage, 'sysType' | 'messBody'>,
): void {
  const copies = copiesIn(school, conversationId)
  copies.push({
    id: id(`message${conversationId}`, copies.length + 1),
    sysType,
    messBody,
    fromId: by.id,
    fromName: by.nickName,
    fromPhoto: by.photo,
    sendTime: now(),
  })
}
