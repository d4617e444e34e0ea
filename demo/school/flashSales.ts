import { kept } from '../lib/state'
import type { Product } from './products'
import { instant, now } from './time'

const MINUTE = 60_000
/** A repeating sale passes through all states in ten minutes. These times count from the start of each round. */
const ROUND = 10 * MINUTE
const BEGIN = 2 * MINUTE
const END = 9 * MINUTE
/** Time between two purchases by others. */
const NEXT_BUYER = 1.5 * MINUTE

function timesOf({ repeats, period }: Product, time: number) {
  const round = Math.floor(time / ROUND) * ROUND
  if (repeats) return { begin: round + BEGIN, end: round + END }
  return period && { begin: instant(period.startTime), end: instant(period.endTime) }
}

/** Places sold in each sale, by its start time. */
const takenOf = kept((_product: Product) => new Map<number, number>())

/** The current state of a limited-time sale. `left` is undefined if places are unlimited. */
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

/** Whether anybody can order it now. */
export function isOnSale(product: Product): boolean {
  const { isStarted, isOver, left } = saleOf(product)
  return isStarted && !isOver && left !== 0 && !product.isPaused
}

/** Why a flash sale's product can't be ordered now. `undefined` if it can. */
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
