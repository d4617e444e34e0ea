import { kept } from '../lib/state'
import { hasPast, type User } from './people'

/** What a learner has done with lessons, by their ids. */
export interface Progress {
  signed: Set<string>
  appraised: Set<string>
  recentLesson?: string
  /** Plan classes that they have come to since the school began. */
  joined: Set<string>
  /** The seconds at which recordings were left. */
  places: Map<string, number>
  /** What the players told of, by the day. */
  heard: { lesson: string; seconds: number; day: string }[]
}

export const progressOf = kept((_user: User): Progress => ({
  signed: new Set(),
  joined: new Set(),
  appraised: new Set(),
  places: new Map(),
  heard: [],
}))

/** Whoever has just come to a class has been in none of its lessons and done none of its exams. */
export const hasPastIn = (user: User, planId = '') => hasPast(user) && !progressOf(user).joined.has(planId)
