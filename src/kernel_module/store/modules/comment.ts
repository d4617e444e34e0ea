import { defineStore } from 'pinia'
import { effectScope, markRaw } from 'vue'
import { getAction, postJson } from '../../api/api'
import { globel } from '../../api/globel'
import { withId } from '../../api/path'
import type { ArticleComment } from '../../api/paths'
import { newText, sendOnce, toggledFrom } from '../../tools/calls/sendOnce'
import { usePageList } from '../../tools/pages/pageList'
import { flag, isYes } from '../../utils/util'
import { personal } from '../sessionEnd'

/** An article with its comments, or (`isCommentId`) a comment with its replies. */
export interface CommentParent {
  parentId: string
  isCommentId?: boolean
}

export interface NewComment {
  /** the article's id */
  parentId: string
  content: string
  /** for replies: the comment they belong to, and the comment or reply that they answer */
  popupRootItem?: ArticleComment
  replyToItem?: ArticleComment
}

const NEWEST = { current: 1, size: 50 }

const loadFrom = ({ parentId, isCommentId }: CommentParent, at: typeof NEWEST) =>
  isCommentId
    ? getAction(globel.getArtCommentAnswer, { commentId: parentId, ...at })
    : getAction(globel.getArtComment, { artId: parentId, ...at })

/** Detached, so that the list survives the component that loads it first. */
const listOf = (parent: CommentParent) =>
  markRaw(effectScope(true).run(() => usePageList<ArticleComment>((at) => loadFrom(parent, at)))!)

const FIRST_REPLIES = 3

const initial = () => ({
  /** whether the sheet with all replies to a comment is open */
  showChildrenList: false,
  popupRootItem: undefined as ArticleComment | undefined,
  /** the comment or reply that the next reply in the sheet answers */
  replyToItem: undefined as ArticleComment | undefined,
  shouldFocusInPopup: false,
  /** the page that opened the sheet, because several articles can be open on top of each other */
  popupPage: undefined as number | undefined,
})

/** Readers' comments on articles. */
export const useCommentStore = personal(
  defineStore('comment', {
    state: () => ({
      ...initial(),
      /** by id of an article or a comment */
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

      /** Sends a comment and returns the stored record, for `addItem`. */
      submit({ parentId, content, popupRootItem: root, replyToItem }: NewComment) {
        const parent = root && (replyToItem ?? root).id
        return postJson(globel.commentArticle, {
          artId: parentId,
          rootParentId: root?.id,
          parentId: parent,
          content,
        })
      },

      proofOf: ({ parentId, content, popupRootItem: root, replyToItem }: NewComment) =>
        newText(
          content,
          async () => {
            const page = await loadFrom({ parentId: root?.id ?? parentId, isCommentId: !!root }, NEWEST)
            return page?.records
          },
          replyToItem?.id,
        ),

      /** If the response was lost, reload the list to get the stored record. */
      async addItem({ parentId, popupRootItem: root }: NewComment, added?: ArticleComment | null) {
        const list = this.pages({ parentId: root?.id ?? parentId, isCommentId: !!root })
        if (root) root.answerCount = Number(root.answerCount ?? 0) + 1
        if (!added) return list.refresh()
        list.prepend(added)
        if (root) root.items = [added, ...(root.items ?? [])].slice(0, FIRST_REPLIES)
      },

      /** Whether the backend has the learner's like. */
      async isLiked({ id, rootParentId }: ArticleComment): Promise<boolean> {
        const isShownIn = (list: ReturnType<typeof listOf>) => list.records.value.some((one) => one.id === id)
        const [parentId, list] = Object.entries(this.lists).find(([, list]) => isShownIn(list)) ?? []
        if (!parentId) return false
        const size = Math.max(NEWEST.size, list?.records.value.length ?? 0)
        const page = await loadFrom({ parentId, isCommentId: !!rootParentId }, { ...NEWEST, size })
        return isYes(page?.records?.find((one) => one.id === id)?.like)
      },

      /** Changes the like at once, and undoes it if the request fails. */
      async toggleLike({ item }: { item: ArticleComment }): Promise<void> {
        const like = !isYes(item.like)
        const show = (isLiked: boolean) => {
          item.like = flag(isLiked)
          item.likeCount = Math.max(0, Number(item.likeCount ?? 0) + (isLiked ? 1 : -1))
        }
        show(like)
        await sendOnce(
          () => postJson(withId(globel.commentArticle, item.id, 'like'), { like }),
          toggledFrom(!like, () => this.isLiked(item)),
        ).catch(() => show(!like))
      },

      /** Call this when an article closes, so that its next visit loads the comments again. */
      clearState({ parentId }: { parentId: string }) {
        const comments = this.commentData(parentId).items
        for (const id of [parentId, ...comments.map((comment) => comment.id)]) delete this.lists[id]
        this.update(initial())
      },
    },
  }),
)
