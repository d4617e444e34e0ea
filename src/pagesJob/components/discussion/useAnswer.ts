import { computed, shallowReactive, toRef } from 'vue'
import { getAction, postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { DiscussionComment } from '@/kernel_module/api/paths'
import { newText } from '@/kernel_module/tools/calls/sendOnce'
import type { Outgoing } from '../comments/outgoing'

type Answered = Pick<DiscussionComment, 'id' | 'rootParentId' | 'stuName'>

export const NEWEST = { current: 1, size: 50, total: 0 }

/** The comment that the learner replies to, and how to send the reply. `joinId`: the page's topic or comment. */
export function useAnswer(joinId: string) {
  const written = shallowReactive({ text: '', target: undefined as Answered | undefined })
  const target = toRef(written, 'target')
  const answered = computed(() => target.value && `@${target.value.stuName ?? ''}: `)

  const choose = (comment?: DiscussionComment) => {
    const { id = '', rootParentId, stuName } = comment ?? {}
    target.value = comment && { id, rootParentId, stuName }
  }

  /** Replies to a reply need their own endpoint and `parentId`; both kinds appear below the root comment. */
  const answer = (
    { id, rootParentId }: Answered,
    content: string,
  ): Omit<Outgoing<DiscussionComment | null>, 'done'> => ({
    post: () =>
      rootParentId
        ? postJson(withId(globel.jobReply, joinId), { rootParentId, parentId: id, content })
        : postJson(withId(globel.jobDiscuss, joinId), { rootParentId: id, content }),
    proof: newText(
      content,
      async () => {
        const root = await getAction(withId(globel.jobGetQuestionDetailList, rootParentId ?? id), NEWEST)
        return root?.jobCommentList
      },
      id,
    ),
  })

  return { written, target, answered, choose, answer }
}
