import { $mRouter } from '@/kernel_module/common/router'

/** A figure of a class group or a message, and the page with the details. */
export interface RateCell {
  title: string
  /** path of its icon on the static host */
  img: string
  rate?: string | number
  path?: string
}

export const emptyCell: RateCell = { title: '', img: '', rate: 0 }

export interface RateTarget {
  /** the query of the page that a cell opens */
  params?: Record<string, unknown>
  /** false: cells aren't clickable */
  isGo?: boolean
}

export function openCell({ path }: RateCell, { params, isGo }: RateTarget): void {
  if (path && isGo) $mRouter.push({ route: path, query: params })
}
