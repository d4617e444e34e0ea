import { defineStore } from 'pinia'
import { effectScope, markRaw } from 'vue'
import { getAction, postJson } from '../../api/api'
import { globel } from '../../api/globel'
import { withId } from '../../api/path'
import type { ArticleComment } from '../../api/paths'
import { usePageList } from '../../tools/pages/pageList'
import { personal } from '../sessionEnd'

/** An article with its comments, or (`isCommentId`) a comment with its replies. */
export interface CommentParent {
  parentId: string
  isCommentId?: boolean
}

export interface NewComment {
  /** the article */
  parentId: string
  content: string
  /** a reply stands below this comment, and answers it or one of its replies */
  popupRootItem?: ArticleComment
  replyToItem?: ArticleComment
}

/** It outlives whichever component asks for it first. */
const listOf = ({ parentId, isCommentId }: CommentParent) =>
  markRaw(
    effectScope(true).run(() =>
      usePageList<ArticleComment>((at) =>
        isCommentId
          ? getAction(globel.getArtCommentAnswer, { commentId: parentId, ...at })
          : getAction(globel.getArtComment, { artId: parentId, ...at }),
      ),
    )!,
  )

const FIRST_REPLIES = 3

const initial = () => ({
  /** the sheet with all replies to one comment */
  showChildrenList: false,
  popupRootItem: undefined as ArticleComment | undefined,
  /** whom the next reply in the sheet answers */
  replyToItem: undefined as ArticleComment | undefined,
  shouldFocusInPopup: false,
  /** the page that opened the sheet: articles lie on each other */
  popupPage: undefined as number | undefined,
})

/** What readers say of articles. */
export const useCommentStore = personal(
  defineStore('comment', {
    state: () => ({
      ...initial(),
      /** by the id of an article or of a comment */
      lists: {} as Record<string, ReturnType<typeof listOf>>,
    }),
    getters: {
      commentData: (state) => (parentId: string) => ({
        items: state.lists[parentId]?.records.value ?? [],
        total: state.lists[parentId]?.total.value ?? 0,
      }),
    },
    actions: {
      update(fields: Partial<ReturnType<typeof initial>>) {
        Object.assign(this.$state, fields)
      },

      pages(parent: CommentParent) {
        return (this.lists[parent.parentId] ??= listOf(parent))
      },

      loadMoreItems(parent: CommentParent): Promise<void> {
        return this.pages(parent).loadMore()
      },

      /** Rejects when it was not sent, which the learner has been told by then. */
      async addItem({ parentId, content, popupRootItem: root, replyToItem }: NewComment): Promise<void> {
        const answered = root && (replyToItem ?? root)
        const added = await postJson(globel.commentArticle, {
          artId: parentId,
          rootParentId: root?.id,
          parentId: answered?.id,
          content,
        })
        const list = this.pages({ parentId: root?.id ?? parentId, isCommentId: !!root })
        if (!added) return list.refresh()
        list.prepend(added)
        if (!root) return
        root.answerCount = (root.answerCount ?? 0) + 1
        root.items = [added, ...(root.items ?? [])].slice(0, FIRST_REPLIES)
      },

      /** Shown at once, and taken back when the gateway refuses it. */
      async toggleLike({ item }: { item: ArticleComment }): Promise<void> {
        const flip = () => {
          item.like = !item.like
          item.likeCount = Math.max(0, (item.likeCount ?? 0) + (item.like ? 1 : -1))
        }
        flip()
        await postJson(withId(globel.commentArticle, item.id, 'like'), { like: !!item.like }).catch(flip)
      },

      /** For an article that is closed: the next visit begins anew. */
      clearState({ parentId }: { parentId: string }) {
        const comments = this.commentData(parentId).items
        for (const id of [parentId, ...comments.map((comment) => comment.id)]) delete this.lists[id]
        this.update(initial())
      },
    },
  }),
)
