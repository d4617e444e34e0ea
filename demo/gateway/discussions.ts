/** The careers board. Learners answer its questions, and comment on them. */
import type { CareersAnswer, CareersQuestion, DiscussionComment } from '../../src/kernel_module/api/paths'
import { type Call, gateway, paged } from '../lib/gateway'
import { kept } from '../lib/state'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import { nameOf, type User } from '../school/people'
import { asAuthor, grownThread, likesOfPost, type Phrases, type Post, Thread } from '../school/threads'
import { shown } from '../school/time'
import { keepUpload } from '../school/uploads'

/**
 * One entry from each of the three comment lists makes a sentence: the first two lists end in
 * commas, the third in full stops. Ten entries each allow 10 × 10 × 10 = 1000 combinations.
 */
const phrases: Phrases = {
  comments: [
    [
      '第一份工作我选了县医院，',
      '在三甲轮转了两年，',
      '社区卫生站招人的时候我去了，',
      '毕业那年投了四十份简历，',
      '我从药店转到了病房，',
      '实习留用是最省心的一条路，',
      '家里人都劝我回老家，',
      '第一次面试紧张到忘了自我介绍，',
      '夜班多的科室成长最快，',
      '跟着护士长学了半年，',
    ],
    [
      '工资不高，但什么都能上手，',
      '见的病例多，自己的时间很少，',
      '同事愿意教，比什么都重要，',
      '培训制度写得清清楚楚，',
      '第三个月才觉得自己站稳了，',
      '累是真的累，踏实也是真的踏实，',
      '住得近，每天能多睡一个小时，',
      '证书考下来以后选择一下子多了，',
      '排班可以商量，方便备考，',
      '带教老师每周都会问我学会了什么，',
    ],
    [
      '再选一次还是会去。',
      '建议先去看一天再决定。',
      '有同样想法的可以聊聊。',
      '别只看医院的名字。',
      '最好问清楚夜班补贴。',
      '第一年别急着比较。',
      '现在想考研究生了。',
      '给正在犹豫的你一点参考。',
      '欢迎来问我细节。',
      '祝大家都顺利。',
    ],
  ],
  replies: [
    '请问夜班一个月大概几个？',
    '我们医院也是这样。',
    '谢谢，正好在犹豫要不要去。',
    '面试会考操作吗？',
    '会的，考了静脉输液和心肺复苏。',
    '合同是一年一签还是三年？',
    '先签一年，转正以后三年。',
  ],
}

/**
 * What the server keeps for a question. Answers and comments are separate: answers are a plain
 * list, while comments and their replies live in the thread.
 */
interface Topic extends CareersQuestion {
  /** newest first */
  answers: CareersAnswer[]
  thread: Thread
}

/** A small discussion, a very long one and an empty one. */
const TOPICS: [content: string, stuName: string, comments: number, replies: number[]][] = [
  ['第一份工作去县医院还是三甲？说说你的选择', '林小满', 14, [0, 3, 4, 26]],
  ['入职第一年，你是怎么过来的？', '沈泽川', 1000, [2, 0, 6]],
  ['应届生面试要带哪些材料？', '祝余', 0, []],
]

/** Newest question first. */
const topicsOf = kept((org: Org): Topic[] =>
  TOPICS.map(([content, stuName, comments, replies], at) => ({
    id: id(`topic${org.ocode}`, at + 1),
    content,
    stuName,
    answers: [],
    thread: grownThread(`topic${org.ocode}${at}`, phrases, comments, replies),
  })),
)

/**
 * Takes off the thread and the answers, so that a list of questions doesn't carry a thousand
 * comments with it. The app fetches both by their own calls.
 */
const questionOf = ({ thread: _thread, answers: _answers, ...question }: Topic): CareersQuestion => question

/**
 * Only a post without a root gets `jobCommentList`, a page of its replies chosen by `query`. A
 * reply straight to the root comment has just `rootParentId`; a reply to another reply also names
 * that post as its parent.
 */
const record = (post: Post, { user, query }: Pick<Call, 'user' | 'query'>): DiscussionComment => ({
  id: post.id,
  stuName: post.author,
  photo: post.photo,
  content: post.content,
  commentDate: shown(post.time),
  likeNum: likesOfPost(post),
  isMyLike: Number(post.likedBy.has(user)),
  rootParentId: post.root?.id,
  ...(post.answered !== post.root && { parentId: post.answered?.id, parentName: post.answered?.author }),
  ...(!post.root && { jobCommentList: paged(post.replies, query).records.map((one) => reply(one, user)) }),
})
/**
 * The empty query keeps the page asked for from being applied again one level down. Replies have a
 * root, so `record` doesn't descend any further.
 */
const reply = (post: Post, user: User) => record(post, { user, query: {} })

/**
 * The request names a post but not its topic, so the threads of the org are searched in turn. The
 * thread is returned too, because `write` needs it to add a reply.
 */
function postAsked({ org, fail }: Call, postId: string): [Thread, Post] {
  for (const { thread } of topicsOf(org)) {
    const post = thread.find(postId)
    if (post) return [thread, post]
  }
  return fail(0, '评论已删除')
}

/**
 * A missing id matches no topic and so ends in the same failure as an unknown one.
 */
const topicNamed = ({ org, fail }: Call, topicId?: string): Topic =>
  topicsOf(org).find((topic) => topic.id === topicId) ?? fail(0, '话题已关闭')
/**
 * The routes name the topic differently, as `id` or as `joinId`.
 */
const topicAsked = (call: Call): Thread => topicNamed(call, call.params.id ?? call.params.joinId).thread

/**
 * Without `answered` the text becomes a comment on the topic, otherwise a reply to that post. Both
 * checks come before the thread is touched. Text of spaces alone is refused, but accepted text is
 * stored untrimmed.
 */
function write(call: Call, thread: Thread, answered?: Post): DiscussionComment {
  const { content = '' } = call.body
  if (!call.user.registered) return call.fail(0, '请先登录')
  if (!content.trim()) return call.fail(0, '评论不能为空')
  return record(thread.write(asAuthor(call.user), content, answered), call)
}

/** The user's own questions, newest first. */
const questionsBy = kept((_user: User): { id: string; content: string }[] => [])

/**
 * Shared by questions and answers of all users and orgs, so no two of them get the same number
 * while the server runs.
 */
let count = 0
const newId = () => id('vocation', ++count)

export default gateway({
  jobGetCommentList: (call) => {
    const page = paged(topicAsked(call).comments, call.query)
    // The query has already chosen the page of comments. Passed on, it would also page their
    // replies: page 2 of the comments would show page 2 of the replies under each one.
    return { ...page, records: page.records.map((post) => record(post, { ...call, query: {} })) }
  },
  // Here the query is kept, because it pages the replies of this one comment.
  jobGetQuestionDetailList: (call) => record(postAsked(call, call.params.rootParentId)[1], call),
  jobComment: (call) => write(call, topicAsked(call)),
  // The spread hands over the thread and the post as the last two arguments of `write`.
  jobDiscuss: (call) => write(call, ...postAsked(call, call.body.rootParentId)),
  jobReply: (call) => write(call, ...postAsked(call, call.body.parentId)),
  jobLike: (call) => {
    // `likedBy` holds users, not a count, so a second like by the same user adds nothing.
    postAsked(call, call.params.id)[1].likedBy.add(call.user)
    return null
  },

  jobSaveQuestionImageSource: keepUpload,
  jobSaveAnswerImageSource: keepUpload,
  getdiscussList: ({ org, query }) => paged(topicsOf(org).map(questionOf), query),
  getQuestionDetail: (call) => questionOf(topicNamed(call, call.params.questionId)),
  putQuestion: ({ org, user, json, fail }) => {
    // Read with `json` because the body holds a list of images besides the text.
    const { content, imgList } = json<CareersQuestion>()
    if (!content?.trim()) return fail(0, '内容不能为空')
    const question = { id: newId(), content }
    // The user's own list gets just id and text. The board gets a copy with images, name and
    // thread, under the same id, so either list leads to the same topic.
    questionsBy(user).unshift(question)
    // A new question starts without comments, unlike the prepared topics, whose threads are grown.
    const thread = new Thread(question.id)
    topicsOf(org).unshift({ ...question, imgList, stuName: nameOf(user), answers: [], thread })
    return question
  },
  getMyQuestion: ({ user, query }) => paged(questionsBy(user), query),
  commitAnswer: (call) => {
    const { answerContent, answerImgList, vocationQuestionId } = call.json<
      CareersAnswer & { vocationQuestionId: string }
    >()
    if (!answerContent?.trim()) return call.fail(0, '内容不能为空')
    const { author: stuName, photo } = asAuthor(call.user)
    const answer = { id: newId(), answerContent, answerImgList, stuName, photo }
    // An unknown topic fails here, before anything is stored; the id made above is then simply
    // skipped.
    topicNamed(call, vocationQuestionId).answers.unshift(answer)
    return answer
  },
  getStudentAnswerList: (call) => paged(topicNamed(call, call.params.questionId).answers, call.query),
})
