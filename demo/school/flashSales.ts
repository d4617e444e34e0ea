import { kept } from '../lib/state'
import type { Product } from './products'
import { instant, now } from './time'

const MINUTE = 60_000
/** A sale that repeats goes through all its states while one waits; these are counted from its round's beginning. */
const ROUND = 10 * MINUTE
const BEGIN = 2 * MINUTE
const END = 9 * MINUTE
/** Others buy, too, one after the other. */
const NEXT_BUYER = 1.5 * MINUTE

function timesOf({ repeats, period }: Product, time: number) {
  const round = Math.floor(time / ROUND) * ROUND
  if (repeats) return { begin: round + BEGIN, end: round + END }
  return period && { begin: instant(period.startTime), end: instant(period.endTime) }
}

/** Places that were paid for, by the beginning of the sale that they were for. */
const takenOf = kept((_product: Product) => new Map<number, number>())

/** How something that is sold for a time stands now. `left` is absent where there is no limit. */
export function saleOf(product: Product) {
  const time = instant(now())
  const { begin = 0, end = Infinity } = timesOf(product, time) ?? {}
  const { places, repeats } = product
  const byOthers = repeats ? Math.max(0, Math.floor((time - begin) / NEXT_BUYER)) : 0
  const taken = (takenOf(product).get(begin) ?? 0) + byOthers
  return {
    begin,
    end,
    isStarted: time >= begin,
    isOver: time >= end,
    left: places && Math.max(0, places - taken),
  }
}

/** Why it can't be ordered now; nothing where it can. */
export function whyNotNow(product: Product): string | undefined {
  if (product.soldAs !== 'flash') return undefined
  const { isStarted, isOver, left } = saleOf(product)
  if (!isStarted) return '秒杀还没有开始'
  if (isOver) return '秒杀已结束'
  return left === 0 ? '秒杀名额已抢空' : undefined
}

export function takePlace(product: Product): void {
  const { begin } = saleOf(product)
  takenOf(product).set(begin, (takenOf(product).get(begin) ?? 0) + 1)
}
