import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import type { Org } from './orgs'
import { portrait, type User } from './people'
import { learners } from './people/learners'
import { moment, now, shown } from './time'

/** A like for a consultant's card or a post. */
export interface Like {
  /** only if it's a user of the demo */
  by?: User
  stuName: string
  stuPhoto: string
  createTime: string
}

const likesIn = kept((_org: Org) => new Map<string, Like[]>())

const earlier = (about: string, at: number): Like => {
  const learner = learners[(hash(about, learners.length) + at) % learners.length]
  const time = `${20 - (at % 3) * 5}:${10 + hash(`${at}${about}`, 49)}`
  return {
    stuName: learner.nickName,
    stuPhoto: portrait(learner),
    createTime: shown(moment(-1 - Math.floor(at / 3), time)),
  }
}

/** Likes, newest first. `before`: how many there were from the start. */
export function likesOf(org: Org, about: string, before: number): Like[] {
  const all = likesIn(org)
  const known = all.get(about)
  if (known) return known
  const count = Math.min(before, learners.length)
  const likes = Array.from({ length: count }, (_, at) => earlier(about, at))
  all.set(about, likes)
  return likes
}

export const hasLiked = (likes: Like[], user: User) => likes.some(({ by }) => by === user)

export function like(likes: Like[], user: User): void {
  if (hasLiked(likes, user)) return
  likes.unshift({
    by: user,
    stuName: user.nickName,
    stuPhoto: user.photo,
    createTime: shown(now()),
  })
}

/** Photos to show next to the count. */
export const photosOf = (likes: Like[]) => likes.slice(0, 5).map(({ stuPhoto }) => ({ stuPhoto }))
