/** The schools' news and their comments. */
import { type Call, gateway, paged } from '../lib/gateway'
import { commentsOf } from '../school/comments'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import { productsOf } from '../school/products'
import { shown } from '../school/time'
import { commentOn, commentsOn, newsNamed, newsOf, shownNews } from './news/records'

/**
 * Reviews take these in turn, so the sixth review gets the first verdict again.
 */
const verdicts = ['值得推荐', '老师很用心', '内容扎实', '学服有耐心', '环境安静']

/** Reviews with stars on one post. The mall shows them. */
const evaluationsOf = (org: Org) =>
  commentsOf(productsOf(org)[0]).map(({ stuPhoto, rate, createTime, content }, at) => ({
    id: id(`evaluation${org.ocode}`, at + 1),
    userPhoto: stuPhoto,
    evaluationTest: verdicts[at % verdicts.length],
    createTime: shown(createTime),
    rate,
    content,
  }))

/**
 * The id in the query wins over the one in the body. Callers unpack the pair at once, so this
 * relies on fail not returning.
 */
const asked = ({ school, query, body, fail }: Call) =>
  newsNamed(school, query.dynamicId || body.dynamicId) ?? fail(0, '动态已删除')

/**
 * The GET and POST forms of getOrgDynamicInfo differ: POST reads no dynamicId and shows the first
 * post of the caller's school.
 */
export default gateway({
  getOrgDynamicList: ({ org, query, user }) =>
    paged(
      newsOf(org).map((news) => shownNews(org, news, user)),
      query,
    ),
  'GET getOrgDynamicInfo': (call) => {
    // The school comes from the post, not from the call, so teacher, logo and product match the
    // school that owns it.
    const [org, news] = asked(call)
    return shownNews(org, news, call.user)
  },
  'POST getOrgDynamicInfo': ({ org, body, user }) => ({
    ...shownNews(org, newsOf(org)[0], user),
    orgEvaluationPage: paged(evaluationsOf(org), body),
  }),
  getOrgEvaluationByPage: (call) => {
    const [, news] = asked(call)
    const comments = commentsOn(news)
    return {
      dynamicId: news.id,
      commentNumber: comments.length,
      orgEvaluationVOS: paged(comments, call.body),
    }
  },
  addOrgEvaluation: (call) => {
    const [, news] = asked(call)
    // Both checks come before commentOn, so a refused comment leaves no trace. A text of exactly
    // 500 passes.
    if (!call.user.registered) return call.fail(0, '请先登录')
    if (call.body.evaluationTest.length > 500) return call.fail(0, '评论不能超过 500 字')
    commentOn(news, call.user, call.body.evaluationTest)
    return null
  },
})
