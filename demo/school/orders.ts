import { kept } from '../lib/state'
import type { User } from './people'

export interface Order {
  id: string
  productId: string
  productName: string
  productType: string
  cover: string
  amount: number
  isPaid: boolean
  createTime: string
}

/** What someone has ordered, the newest first. */
export const ordersOf = kept((_user: User): Order[] => [])
