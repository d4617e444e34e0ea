/** The parts of the school's website that the app opens: forms for questions and interviews, and their requests. */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { type Call, gateway, raw } from '../lib/gateway'
import { boardsOf, questionSubjectsOf } from '../school/boards'
import { plansOf } from '../school/classes'
import { makeOrgs } from '../school/orgs'
import { answer, answerTo, interviewsOf } from './interviews/records'
import { ask, askOn, questionsOf } from './questions/records'

/**
 * Is resolved from this module's place, so it doesn't matter in which directory the server is
 * started.
 */
const folder = join(import.meta.dirname, '../site')
const types: Record<string, string> = { js: 'text/javascript', css: 'text/css', html: 'text/html' }

/**
 * Reads from disk at each request, so an edited page shows up without a restart. The type comes
 * from the last extension, so a new kind of file needs an entry in `types`.
 */
const file = async (name: string) =>
  raw(await readFile(join(folder, name), 'utf8'), `${types[name.split('.').pop()!]}; charset=utf-8`)

/** Escapes typed text, because the app shows questions as HTML. */
const formatted = (text: string) =>
  text.replace(/[<>&"]/g, (sign) => `&#${sign.charCodeAt(0)};`).replace(/\r?\n/g, '<br>')

/**
 * Looks only through the interviews of the user's own plans; an id from another plan counts as not
 * found.
 */
function interviewAsked({ org, user, params, fail }: Call) {
  const interviews = plansOf(user, org).flatMap(interviewsOf)
  return interviews.find(({ id }) => id === params.id) ?? fail(0, '没有这道面试题')
}

/**
 * The start pages get one route per organisation, set up once when the module loads.
 */
export default gateway({
  ...Object.fromEntries(makeOrgs().map(({ ocode }) => [`/h5/${ocode}`, () => file('index.html')])),
  '/h5/site/:file': ({ params, fail }) =>
    /^(site|practice)\.(js|css)$/.test(params.file) ? file(params.file) : fail(0, '学校网站没有这个文件'),

  '/h5/api/categories': ({ org }) =>
    boardsOf(org).map((board) => ({ ...board, subjects: questionSubjectsOf(board) })),
  '/h5/api/questions': (call) => {
    const {
      text = '',
      about = '',
      subjectId,
      photos = [],
    } = call.json<{
      text?: string
      about?: string
      subjectId?: string
      photos?: string[]
    }>()
    if (!text.trim()) return call.fail(0, '请写下你的问题')
    // Stays undefined if no subject matches, and the question is asked all the same.
    const subject = boardsOf(call.org)
      .flatMap(questionSubjectsOf)
      .find(({ id }) => id === subjectId)
    // An empty `about` passes through `&&` unchanged, so nothing is put before the question. The
    // paragraph tag is added after escaping, so it stays HTML.
    const lesson = about && `<p>课程：${formatted(about)}</p>`
    ask(call.org, { by: call.user, text: lesson + formatted(text.trim()), subject, photos })
    return null
  },
  '/h5/api/questions/:id': (call) => {
    // Both the id and the asker must match: a question by someone else gets the same message as a
    // missing one.
    const question = questionsOf(call.org).find(({ id, by }) => id === call.params.id && by === call.user)
    if (!question) return call.fail(0, '没有找到这个问题')
    if (!call.body.text?.trim()) return call.fail(0, '请写下你的追问')
    askOn(question, formatted(call.body.text.trim()))
    return null
  },
  'GET /h5/api/interviews/:id': (call) => {
    const interview = interviewAsked(call)
    return { title: interview.title, answer: answerTo(interview, call.user) }
  },
  'POST /h5/api/interviews/:id': (call) => {
    // Text of nothing but spaces is refused before the interview is looked up.
    if (!call.body.text?.trim()) return call.fail(0, '请写下你的回答')
    answer(interviewAsked(call), call.user, call.body.text.trim())
    return null
  },
})
