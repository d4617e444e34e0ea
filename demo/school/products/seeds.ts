import type { LessonSeed } from '../classes/seeds'

/** Content codes of products: how one is sold. */
export const SOLD_AS = {
  single: '2001',
  group: '2003',
  flash: '2004',
  offline: '2005',
  bargain: '2006',
  distribution: '2012',
} as const
export type SoldAs = keyof typeof SOLD_AS

export interface HelpTarget {
  /** people, unless it counts yuan */
  unit?: 'yuan'
  target: number
}

/** What a learner is given for so many likes: a coupon of this name, else a membership. */
export interface RewardSeed {
  likes: number
  coupon?: string
}

export interface TicketSeed {
  name: string
  price: number
  left?: number
  remark?: string
}

export interface ProductSeed {
  name: string
  brief: string
  soldAs: SoldAs
  price: number
  originalPrice: number
  teachers: string[]
  /** Who buys it finds a class of its name with these lessons. */
  lessons?: (string | LessonSeed)[]
  /** Who buys it joins this plan class of the school instead. */
  opens?: string
  /** How many buyers have written what they think; a few without a number. */
  comments?: number
  /** From when to when it is sold, in days from today, where that differs from others of its kind. */
  runs?: readonly [from: number, to: number]
  /** Who has it already, by name; of what is bought in groups, in the order in which they joined. */
  boughtBy?: string[]
  /** Who has said something about it, by name. */
  commentedBy?: string[]
  /** How many can have it at this price; anybody without a number. */
  places?: number
  /** A flash sale that begins anew every ten minutes. */
  repeats?: boolean
  /** The product is not promoted at the moment, but still sold. */
  isPaused?: boolean
  /** How many people buy together, the leader among them. */
  groupSize?: number
  /** What friends' help has to come to, until a bargain is free or a group's leader gets the money back. */
  help?: HelpTarget
  /** For likes that friends give: the learner has these in place of a course. */
  rewards?: RewardSeed[]
  /** Books or cards come with it, by post. */
  isShipped?: boolean
  /** The product is sold under the buyer's real name. */
  needsIdentity?: boolean
  /** Where an activity takes place; some are told later. */
  place?: string
  /** The questionnaire that follows a payment. */
  asksAfterwards?: string
  /** Of an activity; without any it has the usual ones. */
  tickets?: TicketSeed[]
}

/** A row of shelves. */
export interface TemplateSeed {
  name: string
  /** The field of study under which the classes of its products stand. */
  board: string
  categories: Record<string, ProductSeed[]>
}

export interface ModuleSeed {
  name: string
  templates: TemplateSeed[]
}
