/*
 * Turns the seeds into posts with ids, and prepares posts and comments for the app. Comments are
 * generated from the post's id and its starting number of likes, and users' own comments are then
 * put in front of them in the same array. Likes are kept elsewhere and only read here.
 */
import type { OrgDynamicRecord, OrgEvaluationRecord } from '../../../src/kernel_module/api/paths'
import { flag } from '../../../src/kernel_module/utils/util/flag'
import { hash } from '../../lib/hash'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import { hasLiked, likesOf, photosOf } from '../../school/likes'
import type { Org } from '../../school/orgs'
import { portrait, type User } from '../../school/people'
import { learners } from '../../school/people/learners'
import { productsOf } from '../../school/products'
import type { School } from '../../school/school'
import { teachersOf } from '../../school/teachers'
import { moment, now, shown } from '../../school/time'
import { picture } from '../../static/pictures'
import { type NewsSeed, newsSeeds } from './seeds'

export interface News extends NewsSeed {
  id: string
}

/**
 * Ids follow the position in the seed list, so inserting a post gives those after it new ids.
 */
export const newsOf = kept((org: Org): News[] =>
  newsSeeds[org.ocode].map((seed, at) => ({ id: id(`news${org.ocode}`, at + 1), ...seed })),
)

/** Shared links can lead to another school's news. */
export function newsNamed(school: School, id: string): [Org, News] | undefined {
  // The owning school is returned with the post because callers need it to show the post properly.
  for (const org of school.orgs) {
    const news = newsOf(org).find((one) => one.id === id)
    if (news) return [org, news]
  }
  return undefined
}

export const likesOfNews = (org: Org, { id, likes = 0 }: News) => likesOf(org, id, likes)

/** HTML as editors write it, with a picture wider than any phone and a script that the app must not run. */
const written = ({ title, text, photos = [] }: News) =>
  `<section style="font-size:16px">${text.map((paragraph) => `<p>${paragraph}</p>`).join('')}</section>
<section><img src="${picture('article', photos.at(-1) ?? title)}" alt="" style="width:1200px" /></section>
<script>document.title = '动态'</script>`

export function shownNews(org: Org, news: News, user: User): OrgDynamicRecord {
  const { title, daysAgo, photos = [], films = 0, offer } = news
  // With no starting count and no likes, likesNumber is null. A starting count keeps it a number,
  // even 0.
  const likes = likesOfNews(org, news)
  // A post without an offer matches no product, and both relation fields stay empty.
  const product = productsOf(org).find(({ name }) => name === offer)
  // The first teacher signs every post, so a school needs at least one.
  const [{ id: teacherId, name: teacherName }] = teachersOf(org)
  // Videos take precedence in dynamicPhoto, but the cover is still a picture. A post with two
  // films and no photos gets /cdn/data/news/1.mp4 and 2.mp4, and a cover made from its title.
  return {
    id: news.id,
    title,
    orgName: org.oname,
    orgLogo: org.logo,
    orgId: org.id,
    releaseTime: moment(-daysAgo, '10:30'),
    cover: picture('article', photos[0] ?? title),
    resourceType: films ? 1 : 0,
    dynamicPhoto: films
      ? Array.from({ length: films }, (_, at) => `/cdn/data/news/${at + 1}.mp4`)
      : photos.map((name) => picture('article', name)),
    dynamicText: written(news),
    likesNumber: news.likes === undefined && !likes.length ? null : likes.length,
    likeStatus: flag(hasLiked(likes, user)),
    browseLikesLogsList: photosOf(likes),
    relationType: product?.type ?? '',
    relationId: product?.id ?? '',
    teacherId,
    teacherName,
  }
}

const REMARKS = [
  '已经转给同事了。',
  '上次去过，老师真的很耐心。',
  '希望周末也有！',
  '看得我又想回去上课了。',
  '照片里第二排那个是我。',
  '谢谢学服老师一直提醒。',
  '明天就来。',
  '这才是我喜欢的学校。',
]

const remark = (about: string, at: number): OrgEvaluationRecord => {
  // The hash picks a starting learner for the post, and each further remark moves on by five,
  // wrapping at the end. The same post and position thus give the same author.
  const learner = learners[(hash(about, learners.length) + at * 5) % learners.length]
  // Each position lies one day further back, which gives the newest-first order. Position 13
  // becomes thirteen days ago at 11:23: 10 + 13 % 12 is 11, and 13 % 10 is 3.
  return {
    id: id(`remark${about}`, at + 1),
    userName: learner.nickName,
    userPhoto: portrait(learner),
    evaluationTest: REMARKS[(hash(about, REMARKS.length) + at) % REMARKS.length],
    createTime: shown(moment(-at, `${10 + (at % 12)}:2${at % 10}`)),
  }
}

/** Comments on a post, newest first. */
export const commentsOn = kept((news: News) =>
  Array.from({ length: news.likes ?? 0 }, (_, at) => remark(news.id, at)),
)

export function commentOn(news: News, { id: userId, nickName, photo }: User, text: string): void {
  const comments = commentsOn(news)
  // The number in the id is taken before the array grows: after 26 generated remarks, the first
  // user comment gets 27. The next one gets 28, so one user's comments keep different ids.
  comments.unshift({
    id: id(`remark${news.id}${userId}`, comments.length + 1),
    userName: nickName,
    userPhoto: photo,
    evaluationTest: text,
    createTime: shown(now()),
  })
}
