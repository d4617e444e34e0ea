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
}

/** A row of shelves. A shelf or a whole module without products is one in preparation. */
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
