import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { picture } from '../static/pictures'
import { id } from './ids'
import type { Org } from './orgs'
import { chenghu } from './products/chenghu'
import { health } from './products/health'
import { luxi } from './products/luxi'
import { nursing } from './products/nursing'
import { type ModuleSeed, type ProductSeed, SOLD_AS, type SoldAs, type TemplateSeed } from './products/seeds'
import { forATime } from './products/forATime'
import { shortCourses } from './products/short'
import { teaching } from './products/teaching'
import { offersInNews, together } from './products/together'
import { type Teacher, teacher } from './teachers'
import { moment, fromNow, type Slot } from './time'

/** What each school sells, in the mall's order. */
export const catalogues: Record<string, ModuleSeed[]> = {
  zhixing: [
    { name: '医护健康', templates: [nursing, ...health, together, forATime] },
    { name: '教育教学', templates: teaching },
  ],
  chenghu,
  luxi,
}

/** Products that aren't in the mall. Other pages link to them. */
const unlisted: Record<string, TemplateSeed[]> = { zhixing: [offersInNews, ...shortCourses] }

export interface Product extends Omit<ProductSeed, 'teachers'> {
  id: string
  /** The code of how it is sold. */
  type: string
  cover: string
  sold: number
  teachers: Teacher[]
  /** The field of study of its classes. */
  board: string
  template: string
  category: string
  /** When it is sold, or when an activity takes place. */
  period?: Slot
}

export const productsOf = kept((org: Org): Product[] =>
  [...catalogues[org.ocode].flatMap(({ templates }) => templates), ...(unlisted[org.ocode] ?? [])].flatMap(
    (template) =>
      Object.entries(template.categories).flatMap(([category, seeds]) =>
        seeds.map((seed) => makeProduct(org, seed, template, category)),
      ),
  ),
)

/** First and last day. */
const usualDays: Partial<Record<SoldAs, readonly [from: number, to: number]>> = {
  group: [-3, 11],
  bargain: [-5, 16],
  flash: [0, 2],
  distribution: [-12, 26],
  offline: [9, 9],
}

function makeProduct(org: Org, seed: ProductSeed, template: TemplateSeed, category: string): Product {
  const { soldAs, teachers, runs = usualDays[soldAs] } = seed
  const [opens, closes] = soldAs === 'offline' ? ['09:00', '17:00'] : ['00:00', '23:59:59']
  return {
    ...seed,
    id: id(`product${org.ocode}${seed.name}`, 1),
    type: SOLD_AS[soldAs],
    // With resizing parameters, like addresses of a real image service.
    cover: `${picture('cover', template.name, seed.name)}?w=750&q=80`,
    sold: 86 + hash(seed.name, 2900),
    teachers: teachers.map((name) => teacher(org, name)),
    board: template.board,
    template: template.name,
    category,
    period: runs && { startTime: moment(runs[0], opens), endTime: moment(runs[1], closes) },
  }
}

/** This many minutes from now, but not after the sale ends. */
export const endWithin = ({ period }: Product, minutes: number) =>
  [fromNow(minutes), ...(period ? [period.endTime] : [])].sort()[0]

/** Finds a product of any kind. */
export const productOf = (org: Org, productId: string) => productsOf(org).find(({ id }) => id === productId)
