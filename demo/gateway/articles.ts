/** Articles about careers, and their comments. */
import { type Call, gateway, paged, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import type { User } from '../school/people'
import { completeTask } from '../school/pointTasks'
import { asAuthor, type Post, type Thread } from '../school/threads'
import { type Article, articlesOf } from './reading/articles'
import { commentRecord, opinionsOn } from './reading/opinions'

const LONGEST = 300

/**
 * The users who have opened an article. This relies on getting the same set back for the same
 * article object.
 */
const readersOf = kept((_article: Article) => new Set<User>())

/** Shared links can lead to another school's articles. */
const everyArticle = ({ school }: Call) => school.orgs.flatMap(articlesOf)

const articleAsked = (call: Call, id: string): Article =>
  everyArticle(call).find((article) => article.id === id) ?? call.fail(0, '文章已下架')

/**
 * Requests name a comment only by its id, without its article, so this goes through the threads of
 * the articles until one has it. Replies to comments are found the same way when someone answers
 * or likes.
 */
function postAsked(call: Call, id: string): [Thread, Post] {
  for (const article of everyArticle(call)) {
    const thread = opinionsOn(article)
    const post = thread.find(id)
    if (post) return [thread, post]
  }
  return call.fail(0, '评论已删除')
}

/**
 * Cuts out the page first, so that only its posts are turned into records for this user.
 */
const pageOf = (call: Call, posts: Post[]) => {
  const page = paged(posts, call.query)
  return { ...page, records: page.records.map((post) => commentRecord(post, call.user)) }
}

/**
 * The task is reported at each opening, but the watch count only grows at a user's first. The set
 * must be asked before the user is added, or the count would never grow.
 */
function read({ user, org }: Call, article: Article) {
  completeTask(user, org, 'article')
  const readers = readersOf(article)
  if (!readers.has(user)) article.watchCount += 1
  readers.add(user)
}

export default gateway({
  'getArtDetails/:id': (call) => {
    const article = articleAsked(call, call.params.id)
    // Must come before watchCount is taken from the article, so that the answer already counts
    // this reader.
    read(call, article)
    const { id, title, author, pushTime, watchCount, cover, abstractInfo, tags } = article
    const contentUrl = `/cdn/data/article/${id}.o`
    return { id, title, sourceName: author, pushTime, watchCount, contentUrl, cover, abstractInfo, tags }
  },
  '/cdn/data/article/:name': (call) =>
    raw(articleAsked(call, call.params.name.replace('.o', '')).content, 'text/html; charset=utf-8'),
  'getArticleRelation/:id': (call) => {
    // The article may belong to another school, but the related ones come from the user's own: up
    // to three on the same topic, without the article itself.
    const { topic, id: own } = articleAsked(call, call.params.id)
    return articlesOf(call.org)
      .filter((article) => article.topic === topic && article.id !== own)
      .slice(0, 3)
      .map(({ id, title, cover }) => ({ id, title, cover }))
  },

  'GET getArtComment': (call) => pageOf(call, opinionsOn(articleAsked(call, call.query.artId)).comments),
  getArtCommentAnswer: (call) => pageOf(call, postAsked(call, call.query.commentId)[1].replies),
  'POST commentArticle': (call) => {
    const { artId, parentId, content = '' } = call.body
    if (!call.user.registered) return call.fail(0, '请先登录')
    // Spaces alone don't count as a comment, but they do count towards the length: 299 letters and
    // two spaces are too long. Missing content fails as empty.
    if (!content.trim() || content.length > LONGEST) return call.fail(0, `评论为 1 到 ${LONGEST} 字`)
    // An unknown parentId fails here, before anything is written.
    const answered = parentId ? postAsked(call, parentId)[1] : undefined
    const thread = opinionsOn(articleAsked(call, artId))
    return commentRecord(thread.write(asAuthor(call.user), content, answered), call.user)
  },
  'POST commentArticle/:id/like': (call) => {
    // The wish arrives as text: "true" adds the like, and other values take it back.
    const [, post] = postAsked(call, call.params.id)
    if (call.body.like === 'true') post.likedBy.add(call.user)
    else post.likedBy.delete(call.user)
    return null
  },
})
