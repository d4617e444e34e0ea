/*
 * Maps web addresses to handlers that build whole HTML documents as strings and return them
 * through raw. Fixed pages take their heading from a small table, while the question bank and the
 * daily test have shortPaper make their questions and pass them to practicePage. The daily test
 * also puts a report address into its page, and the POST route for that address records the day
 * through notePractice. Other addresses under /h5/ fall to a general page.
 */
import { type Call, gateway, raw } from '../lib/gateway'
import { boardsOf } from '../school/boards'
import { lessonsOf, planOf, studyOf } from '../school/classes'
import { shortPaper } from '../school/exams/papers'
import { today } from '../school/time'
import { agreementPage } from './webPages/agreement'
import { dailyTopicIn, notePractice, practicePage } from './webPages/practice'

const HTML = 'text/html; charset=utf-8'

/** Simple versions of the web pages that the app opens in its web view. */
const names: Record<string, string> = {
  'partner-ward': '合作病房 · 虚拟实训',
  'official-account': '关注官方账号，领取预习资料',
  'sand/ward': '病房布置沙盘',
  dictionary: '护理学名词检索',
}

/**
 * The heading comes from the table and not from the request: /h5/sand/ward looks up 'sand/ward',
 * and a path without an entry gets the general name. Of the query, only the names of the fields
 * are shown, not their values.
 */
function page({ path, query, org }: Call) {
  const name = names[path.replace('/h5/', '')] ?? '学校网页'
  const given = Object.keys(query).filter((key) => key !== 'title')
  return raw(
    `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width, initial-scale=1" />
<title>${name}</title>
<style>
  body { margin: 0; padding: 24px 20px; font: 15px/1.7 system-ui, sans-serif; color: #1f2329; background: #f5f6f8 }
  main { padding: 24px 20px; border-radius: 12px; background: #fff }
  h1 { margin: 0 0 8px; font-size: 20px }
  p { margin: 0 0 12px; color: #4e5562 }
  small { color: #8f959e }
  img { width: 100%; margin-bottom: 12px }
</style>
<main>
  <h1>${name}</h1>
  <p>这里是${org.shortName}的网页。在真实环境中，它由学校自己的网站提供。</p>
  <small>随地址收到的字段：${given.length ? given.map(escape).join('、') : '无'}</small>
</main>
<script>
  const book = /#\\/pdf\\/1\\/(.+)/.exec(location.hash)
  if (book) {
    // Shows pictures of the pages, because browsers show no PDF in a sandboxed frame.
    const address = new TextDecoder().decode(Uint8Array.from(atob(decodeURIComponent(book[1])), (c) => c.charCodeAt(0)))
    const name = address.split('/').pop().replace(/\\.pdf$/, '')
    const pages = Array.from({ length: 8 }, (_, at) => Object.assign(new Image(), { src: '/cdn/data/img/slide/' + name + '-' + (at + 1) + '.png' }))
    document.querySelector('main').replaceChildren(...pages)
  }
</script>
</html>`,
    HTML,
  )
}

/**
 * Turns each of the four signs into a numeric character reference, 60 for '<', so that text from
 * the request shows as text and can't open a tag or end a quoted attribute.
 */
const escape = (text: string) => text.replace(/[<>&"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** The video vendor's page for live lessons. */
const vendorPage = ({ query }: Call) =>
  raw(
    `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width, initial-scale=1" />
<title>直播观看页</title>
<style>
  body { margin: 0; font: 15px/1.7 system-ui, sans-serif; color: #1f2329 }
  video { display: block; width: 100%; aspect-ratio: 16 / 9; background: #000 }
  p { margin: 16px 20px; color: #4e5562 }
</style>
<video src="/cdn/data/video/vendor/live.m3u8" controls playsinline autoplay muted></video>
<p>观看者 ${escape(query.userid ?? '')}，签名${query.sign ? '有效' : '缺失'}。</p>
</html>`,
    HTML,
  )

const MOST_CHAPTERS = 12

/** A question bank with a chapter for each lesson of the plan class. */
function questionBank({ school, query, fail }: Call) {
  const org =
    school.orgs.find((one) => studyOf(one).courses.has(query.classesId)) ?? fail(0, '没有找到这个题库')
  // The org above was chosen because its courses have this very key, so the lookup can't miss.
  const bank = studyOf(org).courses.get(query.classesId)!
  // Without a plan the board stays undefined and the lesson list is empty, so the page gets its
  // title but no chapters.
  const plan = planOf(org, bank.planId)
  const board = boardsOf(org).find(({ id }) => id === plan?.boardId)?.name
  const lessons = lessonsOf(plan?.subjects ?? []).slice(0, MOST_CHAPTERS)
  const chapters = lessons.map(({ id, name }) => ({
    name,
    questions: shortPaper(id, { board, topic: name, isOneTap: true }).questions,
  }))
  return raw(practicePage(bank.name, chapters), HTML)
}

function dailyTest({ query: { learner = '', day = today(), board = '' } }: Call) {
  const topic = dailyTopicIn(board)
  const { questions } = shortPaper(day, { board, topic, isOneTap: true })
  // Encoding keeps each value within one path segment: a learner 'a/b' becomes a%2Fb, so the
  // address still fits the POST route with its two parameters.
  const told = `/h5/api/daily-tests/${encodeURIComponent(learner)}/${encodeURIComponent(day)}`
  return raw(practicePage('每日一练', [{ name: `今日十题：${topic}`, questions }], told), HTML)
}

export default gateway({
  '/h5/question-bank': questionBank,
  '/h5/daily-test': dailyTest,
  'POST /h5/api/daily-tests/:learner/:day': ({ school, params }) => {
    notePractice(school, params.learner, params.day)
    return null
  },
  '/h5/vendor-live/watch/:channel': vendorPage,
  '/h5/*': page,
  '/reciprocal.html': agreementPage,
})
