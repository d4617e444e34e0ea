import type { HelpRecord } from '@/kernel_module/api/paths'

type Counted = Pick<HelpRecord, 'target' | 'complete'>

const UNITS: Record<string, string> = { 20061: '元', 20062: '元', 20063: '人' }

/** Cut to two decimals. Binary fractions can be slightly too low, so round before cutting, or a cent is lost. */
export function missingTo({ target = 0, complete = 0 }: Counted): number {
  const hundredths = Number(((Number(target) - Number(complete)) * 100).toFixed(6))
  return Math.max(Math.floor(hundredths) / 100, 0)
}

/** Percentage. */
export function shareOf({ target = 0, complete = 0 }: Counted): number {
  const share = (Number(complete) / Number(target)) * 100
  return Number.isFinite(share) ? Math.min(Math.max(share, 0), 100) : 0
}

/** The progress in one sentence, or "" if this version doesn't know the record's unit. */
export function progressText(record: HelpRecord): string {
  const unit = UNITS[String(record.helperType)]
  return unit ? `已助力${record.complete ?? 0}${unit},还差${missingTo(record)}${unit}` : ''
}
