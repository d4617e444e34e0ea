import { kept } from '../lib/state'
import { hasPast, type User } from './people'

/** A user's progress, by lesson id. */
export interface Progress {
  signed: Set<string>
  appraised: Set<string>
  recentLesson?: string
  /** Plan classes that the user has joined since the demo started. */
  joined: Set<string>
  /** Where the user stopped each recording, in seconds. */
  places: Map<string, number>
  /** Listening time that the players have reported. */
  heard: { lesson: string; seconds: number; day: string }[]
}

export const progressOf = kept((_user: User): Progress => ({
  signed: new Set(),
  joined: new Set(),
  appraised: new Set(),
  places: new Map(),
  heard: [],
}))

/** False for a class that the user has just joined: they haven't attended any of its lessons or exams. */
export const hasPastIn = (user: User, planId = '') => hasPast(user) && !progressOf(user).joined.has(planId)
