import type { SaleDetail } from '@/kernel_module/api/paths'

/** The sale has still to begin. */
export const isWaiting = ({ isStart }: SaleDetail): boolean => String(isStart) === '0'
