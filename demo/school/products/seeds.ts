import type { LessonSeed } from '../classes/seeds'

/** Product codes by how it is sold. */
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
  /** default: number of people */
  unit?: 'yuan'
  target: number
}

/** The reward for a number of likes: the coupon with this name, or else a membership. */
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
  /** Buyers get a class with the product's name and these lessons. */
  lessons?: (string | LessonSeed)[]
  /** Buyers join this existing plan class instead. */
  opens?: string
  /** How many reviews it has. By default a few. */
  comments?: number
  /** First and last day of the sale, relative to today, if it differs from similar products. */
  runs?: readonly [from: number, to: number]
  /** Names of previous buyers. For group purchases in the order in which they joined. */
  boughtBy?: string[]
  /** Names of users who have reviewed it. */
  commentedBy?: string[]
  /** How many are available at this price. Unlimited by default. */
  places?: number
  /** Restarts the flash sale every ten minutes. */
  repeats?: boolean
  /** The promotion is paused, but the product is still sold. */
  isPaused?: boolean
  /** How many people a group needs, including the leader. */
  groupSize?: number
  /** How much help makes a bargain free, or refunds a group's leader. */
  help?: HelpTarget
  /** Rewards that the user gets for friends' likes, instead of a course. */
  rewards?: RewardSeed[]
  /** Includes books or cards that are sent by mail. */
  isShipped?: boolean
  /** Buyers have to enter their real name. */
  needsIdentity?: boolean
  /** An activity's place. Some are announced later. */
  place?: string
  /** The form that buyers fill in after paying. */
  asksAfterwards?: string
  /** An activity's tickets, if they differ from the usual ones. */
  tickets?: TicketSeed[]
}

/** A group of categories in the mall. */
export interface TemplateSeed {
  name: string
  /** The field of study of its products' classes. */
  board: string
  categories: Record<string, ProductSeed[]>
}

export interface ModuleSeed {
  name: string
  templates: TemplateSeed[]
}
