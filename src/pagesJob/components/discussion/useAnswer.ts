import { computed, shallowRef } from 'vue'
import { postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { DiscussionComment } from '@/kernel_module/api/paths'

/** Whom the next text goes to, and how it gets there. `joinId`: the topic or the comment that the page is about. */
export function useAnswer(joinId: string) {
  const target = shallowRef<DiscussionComment>()
  const answered = computed(() => target.value && `@${target.value.stuName ?? ''}: `)

  const choose = (comment?: DiscussionComment) => (target.value = comment)

  /** A reply names whom it answers; below a comment it stands either way. */
  const answer = ({ id, rootParentId }: DiscussionComment, content: string) =>
    rootParentId
      ? postJson(withId(globel.jobReply, joinId), { rootParentId, parentId: id, content })
      : postJson(withId(globel.jobDiscuss, joinId), { rootParentId: id, content })

  return { target, answered, choose, answer }
}
