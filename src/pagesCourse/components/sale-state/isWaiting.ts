import type { SaleDetail } from '@/kernel_module/api/paths'
import { isNo } from '@/kernel_module/utils/util'

/** The sale hasn't started yet. */
export const isWaiting = ({ isStart }: SaleDetail): boolean => isNo(isStart)
