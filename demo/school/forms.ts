/*
 * Builds each school's forms from seeds and turns them into the records that the app's API types
 * describe. The list from formsOf is the basis for finding a form by title or a part by id. A
 * part's kind isn't stored: it follows from the keys that the part has. Products and coupons are
 * named in the seeds and looked up in the school at hand, so the same seed can lead to different
 * ids. Submitted answers are kept per school, apart from the forms.
 */
import type {
  FormAnswerRecord,
  FormButtonRecord,
  FormComponentRecord,
  FormRecord,
} from '../../src/kernel_module/api/paths'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { picture } from '../static/pictures'
import { couponsIn } from './coupons'
import { feedback, type FormSeed, type PartSeed, surveys } from './forms/seeds'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { type Product, productsOf } from './products'
import { moment, shown } from './time'

export interface Form extends FormSeed {
  /**
   * Counts the place in the school's own list, so ids are unique only within a school, and
   * inserting a seed shifts those after it.
   */
  id: string
  cover: string
  /** the cover in the page's full width */
  banner: string
  createTime: string
  /**
   * Ids combine the form's title with the part's place, so two forms with the same title would
   * share part ids.
   */
  parts: (PartSeed & { id: string })[]
  soldWith?: Product
}

const productNamed = (org: Org, name?: string) => productsOf(org).find((product) => product.name === name)

/** The first one is for feedback. */
export const formsOf = kept((org: Org): Form[] =>
  [feedback, ...(org.ocode === 'zhixing' ? surveys : surveys.slice(-6))].map((seed, at) => ({
    ...seed,
    id: id('form', at + 1),
    cover: picture('cover', '问卷', seed.title),
    banner: picture('banner', '问卷', seed.title),
    createTime: shown(moment(-2 - at * 4, `${9 + (at % 9)}:${10 + hash(seed.title, 49)}`)),
    parts: seed.parts.map((part, place) => ({ ...part, id: id(`part${seed.title}`, place + 1) })),
    soldWith: productNamed(org, seed.product),
  })),
)

/**
 * Can be undefined for a title from surveys, as schools other than 'zhixing' get only the last
 * six.
 */
export const formNamed = (org: Org, title: string) => formsOf(org).find((form) => form.title === title)

/** Finds a part of any form by its id. */
export const partOf = (org: Org, partId: string) =>
  formsOf(org)
    .flatMap((form) => form.parts.map((part) => ({ form, part })))
    .find(({ part }) => part.id === partId)

/**
 * Each part needs exactly one of these keys. A new kind of part needs a row here, or componentsOf
 * throws on it.
 */
const kinds: [field: string, componentType: string][] = [
  ['cover', 'Cover'],
  ['heading', 'Title'],
  ['articles', 'ButtonList'],
  ['line', 'SingText'],
  ['text', 'MultilineText'],
  ['one', 'Radio'],
  ['many', 'Checkbox'],
  ['send', 'Submit'],
]

export const componentsOf = (form: Form): FormComponentRecord[] =>
  form.parts.map((part) => ({
    id: part.id,
    formId: form.id,
    componentType: kinds.find(([field]) => field in part)![1],
    title: 'send' in part ? part.send : undefined,
  }))

export const formRecord = (form: Form): FormRecord => ({
  title: form.title,
  cover: form.cover,
  components: componentsOf(form),
  isSpecialForm: flag(!!form.soldWith),
  relationId: form.soldWith?.id,
})

/** What the form's submit button opens afterwards. */
export function targetOf(org: Org, part: PartSeed, articleId: (title: string) => string): FormButtonRecord[] {
  if (!('send' in part)) return []
  const { send: title, thenProduct, thenCoupon, thenArticle } = part
  // A product goes before a coupon, and a coupon before an article. If the school doesn't sell the
  // product, the button remains but has no relationId.
  if (thenProduct) return [{ title, relationType: '2001', relationId: productNamed(org, thenProduct)?.id }]
  if (thenCoupon) {
    const coupon = couponsIn(org).find(({ name }) => name === thenCoupon)
    return [{ title, relationType: '20020', relationId: coupon?.id }]
  }
  return thenArticle ? [{ title, relationType: '1001', relationId: articleId(thenArticle) }] : []
}

/**
 * answersIn doesn't sort by time, so a new entry belongs at the front.
 */
export interface HandedIn {
  by: User
  answers: FormAnswerRecord[]
  time: string
}

/** All submitted answers, newest first. */
export const answersIn = kept((_org: Org): HandedIn[] => [])
