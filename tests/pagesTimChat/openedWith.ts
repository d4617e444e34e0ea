import { groupIdOf } from '../../demo/school/chats'
import { learner, lesson, subject } from '../support/lesson'

const groupId = groupIdOf(lesson.course.planId, subject.id)

/** The query parameters that pages need to have something to show, besides those of a lesson. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesTimChat/pages/chat/modules/chatMessageList/index': {
    receiverId: groupId,
    senderId: learner.id,
  },
  '/pagesTimChat/pages/chat/planclass/planFinish/index': { groupId },
  '/pagesTimChat/pages/chat/planclass/planOpen/index': { groupId },
  '/pagesTimChat/pages/chat/planclass/planRight/index': { groupId },
  '/pagesTimChat/pages/chat/planclass/planStartClass/index': { groupId },
}
