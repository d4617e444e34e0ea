import { kept } from '../lib/state'
import type { User } from './people'

/** What a learner has done with lessons, by their ids. */
export interface Progress {
  signed: Set<string>
  appraised: Set<string>
  recentLesson?: string
  /** The seconds at which recordings were left. */
  places: Map<string, number>
  /** What the players told of, by the day. */
  heard: { lesson: string; seconds: number; day: string }[]
}

export const progressOf = kept((_user: User): Progress => ({
  signed: new Set(),
  appraised: new Set(),
  places: new Map(),
  heard: [],
}))
