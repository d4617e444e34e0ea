/*
 * Grows a comment thread for an article and turns its posts into the records that the app reads.
 * The thread is the same for all users; what depends on the user is added only when
 * `commentRecord` converts a post.
 */
import type { ArticleComment } from '../../../src/kernel_module/api/paths'
import { flag } from '../../../src/kernel_module/utils/util/flag'
import { kept } from '../../lib/state'
import type { User } from '../../school/people'
import { grownThread, likesOfPost, type Phrases, type Post } from '../../school/threads'
import type { Article } from './articles'

const phrases: Phrases = {
  comments: [
    [
      '刚下夜班，坐在更衣室里看完的。',
      '转给同宿舍的三个人了。',
      '第二段说的就是我。',
      '要是去年就看到这篇该多好。',
      '带教老师也这么讲过，当时没听懂。',
      '看到一半就去把笔记翻出来了。',
      '写得真实，一点都不像讲大道理。',
    ],
    [
      '明天就照着试一次。',
      '已经打印出来贴在桌子前面。',
      '希望老师再写一篇续集！',
      '有没有人想一起互相监督？',
      '最后一句话记到本子上了。',
    ],
  ],
  replies: [
    '我也是，一模一样。',
    '加一，求老师展开讲讲。',
    '坚持了两周，真的有用。',
    '可以加个学习小组，晚上九点一起打卡。',
    '谢谢分享，收藏了。',
    '第一周会有点难，熬过去就好。',
    '我们科室也是这样做的。',
    '已经约好周末一起去图书馆。',
    '刚试完，回来报告：比想象中容易。',
  ],
}

/** How many comments and replies the latest articles have. The second article has none. */
const CROWDS: [comments: number, replies: number[]][] = [
  [27, [0, 4, 1, 23, 3]],
  [0, []],
  [4, [0, 2]],
]

/**
 * Places beyond the table get zero to three comments and no reply counts: place 3 gives 3, place 4
 * gives 0.
 */
export const opinionsOn = kept((article: Article) =>
  grownThread(article.title, phrases, ...(CROWDS[article.place] ?? [article.place % 4, []])),
)

/**
 * Calls itself for the replies, but includes only the first three. With 23 replies, `items` has 3
 * entries while `answerCount` still says 23.
 */
export const commentRecord = (post: Post, user: User): ArticleComment => ({
  id: post.id,
  authorName: post.author,
  authorPhoto: post.photo,
  content: post.content,
  commentTime: post.time,
  like: flag(post.likedBy.has(user)),
  likeCount: likesOfPost(post),
  answerCount: post.replies.length,
  items: post.replies.slice(0, 3).map((reply) => commentRecord(reply, user)),
  rootParentId: post.root?.id,
  parentId: post.answered?.id,
  toAuthorName: post.answered?.author,
  toContent: post.answered?.content,
})
