import type { SaleDetail } from '@/kernel_module/api/paths'
import { isNo } from '@/kernel_module/utils/util'

/** The sale has still to begin. */
export const isWaiting = ({ isStart }: SaleDetail): boolean => isNo(isStart)
