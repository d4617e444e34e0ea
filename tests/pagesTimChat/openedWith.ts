import { groupIdOf } from '../../demo/school/chats'
import { learner, lesson, subject } from '../support/lesson'

/** What pages must be told to have something to show, besides a lesson. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesTimChat/pages/chat/modules/chatMessageList/index': {
    receiverId: groupIdOf(lesson.course.planId, subject.id),
    senderId: learner.id,
  },
}
