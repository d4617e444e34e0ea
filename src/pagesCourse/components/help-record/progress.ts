import type { HelpRecord } from '@/kernel_module/api/paths'

type Counted = Pick<HelpRecord, 'target' | 'complete'>

const UNITS: Record<string, string> = { 20061: '元', 20062: '元', 20063: '人' }

/** Cut to two decimals. Differences of decimals miss the true value by a hair, which must not cost a cent. */
export function missingTo({ target = 0, complete = 0 }: Counted): number {
  const hundredths = Number(((Number(target) - Number(complete)) * 100).toFixed(6))
  return Math.max(Math.floor(hundredths) / 100, 0)
}

/** In per cent. */
export function shareOf({ target = 0, complete = 0 }: Counted): number {
  const share = (Number(complete) / Number(target)) * 100
  return Number.isFinite(share) ? Math.min(Math.max(share, 0), 100) : 0
}

/** How far it has come, in a sentence; nothing for what is counted in a way that this version does not know. */
export function progressText(record: HelpRecord): string {
  const unit = UNITS[String(record.helperType)]
  return unit ? `已助力${record.complete ?? 0}${unit},还差${missingTo(record)}${unit}` : ''
}
