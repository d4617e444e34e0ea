/*
 * Serves the daily check-ins: users answer the questions of a theme's task for a day, and others
 * can like, comment on and rank the result. Most handlers first find the theme or task asked for
 * and then read the org's list from checkInsIn. punchCard adds to that list, while punchLike and
 * punchComment change its entries in place, so later requests see their effect. Responses carry
 * addresses of the question and answer files, which two handlers under /cdn/data serve.
 */
import type { PunchAnswerRecord, PunchRecord, PunchThemeRecord } from '../../src/kernel_module/api/paths'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { hash } from '../lib/hash'
import { type Call, type Fields, gateway, paged, raw } from '../lib/gateway'
import { completeTask } from '../school/pointTasks'
import { givePoints } from '../school/points'
import { day, shown, today } from '../school/time'
import { picture } from '../static/pictures'
import {
  achievementsOf,
  type CheckIn,
  checkIn,
  checkInOf,
  checkInsIn,
  daysOf,
  isOverDue,
  scoreOf,
} from './punch/checkIns'
import { questionFile } from './punch/quizzes'
import { type Task, taskOf, type Theme, themesOf } from './punch/themes'
import { nameOf } from '../school/people'

const POINTS = 3

/** One page of a list, with each row converted by `toRow`. */
function rows<T, Row>(list: T[], query: Fields, toRow: (one: T) => Row) {
  // Takes the page before converting, because `toRow` may search all check-ins for each row.
  const { records, ...page } = paged(list, query)
  return { ...page, records: records.map(toRow) }
}

/**
 * `learnNum` comes with the theme, whereas `themePunchRecordNum` counts the days on which the
 * calling user checked in.
 */
const themeRecord = ({ org, user }: Call, theme: Theme): PunchThemeRecord => ({
  id: theme.id,
  name: theme.name,
  cover: theme.cover,
  subjectType: theme.subjectType,
  dayNo: theme.days,
  learnNum: theme.learners,
  themePunchRecordNum: daysOf(org, user, theme).length,
})

/**
 * The first and last day both belong to the theme. Days are strings that start with the year, so
 * comparing them as text follows the calendar.
 */
const isUnderWay = ({ startDay, endDay }: Theme) => startDay <= today() && today() <= endDay

/**
 * There is no separate step for joining: the first check-in on a theme does it.
 */
const hasJoined =
  ({ org, user }: Call) =>
  (theme: Theme) =>
    daysOf(org, user, theme).length > 0

/**
 * `||` moves on to the body even if the query has an empty id, which `??` would keep.
 */
const themeAsked = ({ org, query, body, fail }: Call) =>
  themesOf(org).find(({ id }) => id === (query.themeId || body.themeId)) ?? fail(0, '打卡主题不存在')

const taskAsked = ({ org, query, body, fail }: Call) =>
  taskOf(org, query.punchId || body.punchId) ?? fail(0, '打卡任务不存在')

/** The theme's task on a day. Future tasks stay hidden. */
const taskOfDay = (theme: Theme, punchDay = today()) =>
  theme.tasks.find((task) => task.day === punchDay && task.day <= today())

/** Some addresses contain encoded characters and a query, to test that the app keeps them. */
const questionsUrl = ({ headers }: Call, task: Task) =>
  hash(task.id, 3)
    ? `http://${headers.host}/cdn/data/punch/${task.id}.o`
    : `http://${headers.host}/cdn/data/punch/${encodeURIComponent('每日一题 100%')}/${task.id}.o?from=a%26b`

/**
 * The caller matters only for `isLikeRecord`. Name, photo and number of days belong to the user
 * who checked in.
 */
function record({ org, user }: Call, made: CheckIn): PunchRecord {
  const { by, task, answers, likedBy } = made
  const rightNum = answers.filter(({ isRight }) => isRight).length
  return {
    id: made.id,
    themeId: task.theme.id,
    punchId: task.id,
    stuId: by.id,
    photo: by.photo,
    stuName: nameOf(by),
    createTime: shown(made.createTime),
    times: made.times,
    quesNum: answers.length,
    score: scoreOf(made),
    rightNum,
    errorsNum: answers.length - rightNum,
    themePunchRecordNum: daysOf(org, by, task.theme).length,
    isLikeRecord: flag(likedBy.has(user)),
    likeRecordNum: likedBy.size,
    likeRecord: [...likedBy].map(nameOf).join('、'),
    themePunchVo: { id: task.id },
  }
}

/**
 * First day of each ranking period. These are functions because the day has to be worked out per
 * request, not once on loading. 2 covers today and the six days before, and '' sorts before all
 * times, so 3 covers everything.
 */
const SINCE: Record<string, () => string> = { 1: today, 2: () => day(-6), 3: () => '' }

/** All who have checked in on the theme in the requested period, best first. */
function rankingOf(call: Call): PunchRecord[] {
  const { org, query } = call
  const theme = themeAsked(call)
  const from = (SINCE[query.type] ?? SINCE[3])()
  const all = checkInsIn(org).filter(({ task }) => task.theme === theme)
  // Compares a time with a bare day. '2026-03-09 06:10:00' sorts after '2026-03-09', so check-ins
  // from the first day of the period are included.
  const made = all.filter(({ createTime }) => createTime >= from)
  // Counts people, not check-ins: a friend who came through the link on three days counts once.
  const friendsOf = (id: string) =>
    new Set(made.filter((one) => one.sharerId === id).map(({ by }) => by)).size
  // Makes one row per user. With a `seqType`, the number of friends decides and the score breaks
  // ties, otherwise the score alone. The rank is the place after sorting, so equal users still get
  // different ranks.
  return [...new Set(made.map(({ by }) => by))]
    .map((by) => {
      const own = made.filter((one) => one.by === by)
      const score = own.reduce((sum, one) => sum + scoreOf(one), 0)
      // The list is newest first, so `own[0]` is the user's latest check-in in the period. Its
      // score gives way to the sum, but fields such as `rightNum` still describe that one
      // check-in.
      return { ...record(call, own[0]), score, shareStuNum: friendsOf(by.id) }
    })
    .sort((a, b) => (query.seqType ? b.shareStuNum - a.shareStuNum : 0) || b.score - a.score)
    .map((row, at) => ({ ...row, ranking: at + 1 }))
}

export default gateway({
  punchGetTheme: (call) =>
    paged(
      themesOf(call.org)
        .filter(isUnderWay)
        .filter(({ subjectType }) => !call.query.subjectType || subjectType === call.query.subjectType)
        .map((theme) => themeRecord(call, theme)),
      call.query,
    ),
  getMyCurrentThemes: (call) =>
    themesOf(call.org)
      .filter(isUnderWay)
      .filter(hasJoined(call))
      .map((theme) => themeRecord(call, theme)),
  getRecommendThemes: (call) => {
    const joined = hasJoined(call)
    // Together with getMyCurrentThemes, this covers each theme under way exactly once.
    const others = themesOf(call.org).filter((theme) => isUnderWay(theme) && !joined(theme))
    return rows(others, call.query, (theme) => themeRecord(call, theme))
  },
  getMyHistoryThemes: (call) => {
    // A theme that ends today is still under way and not yet history.
    const past = themesOf(call.org)
      .filter(({ endDay }) => endDay < today())
      .filter(hasJoined(call))
    return rows(past, call.query, (theme) => themeRecord(call, theme))
  },
  'getThemeListById/:id': (call) =>
    themesOf(call.org)
      .filter(isUnderWay)
      .slice(0, 3)
      .map((theme) => themeRecord(call, theme)),

  punchGetThemeRecord: (call) => {
    const { org, user, query } = call
    const theme = themeAsked(call)
    // An empty `punchDay` has to become undefined, or the default of taskOfDay, today, would not
    // apply.
    const task = taskOfDay(theme, query.punchDay || undefined)
    // A day without a visible task is no failure: the task is left out, both flags are off and the
    // count for the task is 0.
    return {
      nowThemeVo: themeRecord(call, theme),
      nowThemePunchVo: task && {
        id: task.id,
        themeId: theme.id,
        name: task.name,
        content: task.content,
        obsUrl: questionsUrl(call, task),
        punchDay: task.day,
      },
      isThemePunchRecord: flag(!!task && !!checkInOf(org, user, task)),
      isOverDue: flag(!!task && isOverDue(task)),
      themePunchRecordAllNum: checkInsIn(org).filter((one) => one.task === task).length,
      themePunchRecordMyNum: daysOf(org, user, theme).length,
    }
  },
  getMyThemeRecord: (call) => {
    const { org, user, query } = call
    const theme = themeAsked(call)
    const task = taskOfDay(theme, query.punchDay || undefined)
    const own = task && checkInOf(org, user, task)
    // Here `themePunchRecordAllNum` counts the user's own check-ins on the theme, while in
    // punchGetThemeRecord it counts everyone's on the task.
    return {
      themePunchRecordAllNum: daysOf(org, user, theme).length,
      themePunchRecordVo: own && record(call, own),
    }
  },
  getThemeRecordByPunchDayPage: (call) => {
    const { org, user, query } = call
    const task = taskOfDay(themeAsked(call), query.punchDay || undefined)
    // Without a task for the day, no check-in matches and the list is empty.
    const others = checkInsIn(org).filter((one) => one.task === task && one.by !== user)
    return rows(others, query, (one) => record(call, one))
  },
  getThemeRecordByPunchDa: (call) => {
    const { startDay, endDay, tasks } = themeAsked(call)
    const own = daysOf(call.org, call.user, themeAsked(call))
    // `punchDays` includes days to come, although taskOfDay hides their tasks.
    return {
      startDay,
      endDay,
      punchDays: tasks.map((task) => task.day),
      punchRecordDays: own.map(({ task }) => task.day),
      themePunchRecordMyNum: own.length,
    }
  },
  getOneRandomThemePunchPoster: () =>
    picture('scenery', ['晨光里的山', '雨后的长街', '湖上的雾', '麦田'][Math.floor(Math.random() * 4)]),

  '/cdn/data/punch/*': ({ path, school, fail }) => {
    // Only the last part of the path matters, so this also serves the longer addresses that
    // questionsUrl gives some tasks. They don't name an org, hence the search through all of them.
    const taskId = path.split('/').at(-1)!.replace('.o', '')
    const task = school.orgs.map((org) => taskOf(org, taskId)).find((one) => one)
    return raw(questionFile(task ?? fail(0, '题目不存在')))
  },
  '/cdn/data/punchAnswer/:name': ({ params, school, fail }) => {
    const made = school.orgs.flatMap(checkInsIn).find(({ id }) => `${id}.o` === params.name)
    return raw({ punchAnswerVos: (made ?? fail(0, '答卷不存在')).answers })
  },
  punchCard: (call) => {
    const { org, user, body, json, fail } = call
    const task = taskAsked(call)
    if (task.day > today()) return fail(0, '还没有到打卡的日子')
    // A task is open on its own day and the two days after. One of 2026-03-09 can be answered
    // until 2026-03-11, and on 2026-03-12 the difference reaches 3 days.
    if (isOverDue(task)) return fail(0, '答题已过期')
    // Has to stay ahead of checkIn and givePoints, so that a repeated request neither adds a
    // second check-in nor earns points again.
    if (checkInOf(org, user, task)) return fail(0, '您已打卡，不能重复提交')
    const { punchAnswerVos: answers } = json<{ punchAnswerVos: PunchAnswerRecord[] }>()
    // Users who follow their own link don't count as friends they brought.
    const sharerId = body.shareStuId === user.id ? undefined : body.shareStuId
    checkIn(org, { by: user, task, answers, times: Number(body.times), sharerId })
    completeTask(user, org, 'punch')
    return givePoints(user, POINTS, `每日打卡：${task.theme.name}`)
  },
  punchGetScoreReport: (call) => {
    const { org, user, fail } = call
    const task = taskAsked(call)
    // Fails without a check-in, whereas getMyThemeRecord just leaves the record out.
    const own = checkInOf(org, user, task) ?? fail(0, '这一天还没有打卡')
    return {
      answerObsUrl: `http://${call.headers.host}/cdn/data/punchAnswer/${own.id}.o`,
      obsUrl: questionsUrl(call, task),
      themePunchRecordVo: record(call, own),
    }
  },

  punchCardGetThemeRecord: (call) => {
    // Uses the same selection as getThemeRecordPage, so for equal queries the totals match the
    // listed check-ins.
    const own = myCheckIns(call)
    return {
      photo: call.user.photo,
      stuName: nameOf(call.user),
      themePunchRecordMyNum: own.length,
      likeRecordAllNum: own.reduce((sum, { likedBy }) => sum + likedBy.size, 0),
    }
  },
  getThemeRecordPage: (call) => rows(myCheckIns(call), call.query, (one) => record(call, one)),
  getRankList: (call) => {
    // Ranks everybody before paging, so that users find their own row even if it lies beyond the
    // first 50. It is undefined for those without a check-in in the period.
    const ranking = rankingOf(call)
    return {
      themePunchRecordVo: ranking.find(({ stuId }) => stuId === call.user.id),
      themePunchRecordVoPage: paged(ranking, { current: '1', size: '50' }),
    }
  },

  punchLike: ({ org, user, query, fail }) => {
    const { likedBy } = checkInsIn(org).find(({ id }) => id === query.recordId) ?? fail(0, '打卡记录不存在')
    // Switches the like on or off: `delete` returns false if the user had not liked the check-in,
    // and only then is the like added.
    if (!likedBy.delete(user)) likedBy.add(user)
    return null
  },
  punchComment: ({ org, user: by, body, fail }) => {
    // `joinId` is the id of the check-in, which punchLike receives as `recordId`.
    const made = checkInsIn(org).find(({ id }) => id === body.joinId) ?? fail(0, '打卡记录不存在')
    made.comments.push({ by, content: body.content })
    return null
  },

  getAchievement: ({ org, user, query }) =>
    rows(achievementsOf(org, user), query, ({ id, name }) => ({ id, name })),
  getCertificate: ({ org, user, query, fail }) => {
    // Searches only what the user has achieved, so a certificate not yet earned fails like an
    // unknown one.
    const earned = achievementsOf(org, user).find(({ id }) => id === query.id) ?? fail(0, '成就不存在')
    // Adds up the likes for all check-ins on the theme, even those after the milestone. The
    // certificate for 3 days therefore shows as many likes as the one for 7.
    const likes = daysOf(org, user, earned.theme).map(({ likedBy }) => likedBy.size)
    return {
      stuName: nameOf(user),
      photo: user.photo,
      endTime: earned.endTime,
      dayNum: earned.dayNum,
      likeNum: likes.reduce((sum, count) => sum + count, 0),
    }
  },
})

/** The user's check-ins on the requested theme, or on all themes with a matching name. */
function myCheckIns({ org, user, query }: Call): CheckIn[] {
  // Both filters are optional: without a name, `includes('')` is true for all themes. The result
  // keeps the order of checkInsIn, newest first.
  return checkInsIn(org).filter(
    ({ by, task: { theme } }) =>
      by === user && (!query.themeId || theme.id === query.themeId) && theme.name.includes(query.name ?? ''),
  )
}
