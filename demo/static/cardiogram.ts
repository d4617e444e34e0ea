/*
 * Draws an electrocardiogram with three leads on squared paper. voltage() computes one curve from
 * the list of beats, and each lead is that curve scaled by its share in LEADS. Nothing is random,
 * so the picture is the same each time.
 */
import { box, letters, svg } from './paint'

const [WIDTH, HEIGHT] = [900, 600]
const LEADS = { I: 0.7, II: 1, III: 0.5 }

/** Atrial fibrillation: irregular beats, and a trembling line instead of P waves. */
const beats = [80, 196, 268, 420, 512, 640, 708, 846]

/**
 * A triangle: 1 at distance 0, falling to 0 at `width` and beyond. peak(3, 6) is 0.5.
 */
const peak = (distance: number, width: number) => Math.max(0, 1 - Math.abs(distance) / width)

function voltage(x: number): number {
  const tremble = 4 * Math.sin(x / 6) + 3 * Math.sin(x / 3.7)
  // `from` is the distance after the beat: a spike of 90 at 0, a dip of 26 at 10 and a round bump
  // of 18 at 48.
  const ofBeat = (from: number) =>
    90 * peak(from, 6) - 26 * peak(from - 10, 6) + 18 * Math.exp(-(((from - 48) / 13) ** 2))
  return tremble + beats.reduce((sum, beat) => sum + ofBeat(x - beat), 0)
}

const grid = (step: number, width: number) =>
  `<path d="${Array.from({ length: WIDTH / step }, (_, at) => `M${at * step} 0V${HEIGHT}`).join('')}${Array.from({ length: HEIGHT / step }, (_, at) => `M0 ${at * step}H${WIDTH}`).join('')}" stroke="#f2b8b5" stroke-width="${width}"/>`

export function cardiogram() {
  const leads = Object.entries(LEADS).map(([name, share], at) => {
    // The baselines lie at 170, 330 and 490.
    const base = 170 + at * 160
    // Samples every second unit. The voltage is subtracted because y grows downwards in SVG.
    const points = Array.from({ length: WIDTH / 2 }, (_, x) => `${2 * x} ${base - share * voltage(2 * x)}`)
    return `<path d="M${points.join('L')}" fill="none" stroke="#1f2329" stroke-width="3" stroke-linejoin="round"/>${letters(name, { x: 16, y: base - 70, size: 30, fill: '#1f2329', bold: true })}`
  })
  // Every fifth line of the fine grid lies under a thicker one, as 60 is 5 times 12.
  return svg(WIDTH, HEIGHT, box(0, 0, WIDTH, HEIGHT, '#fff5f3') + grid(12, 1) + grid(60, 2) + leads.join(''))
}
