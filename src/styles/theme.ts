type Colour = [red: number, green: number, blue: number]

const WHITE: Colour = [255, 255, 255]
const CONTRAST = 4.5
/** How much of the brand's colour `--accent-light` contains (tokens.css). */
const LIGHT = 0.1

/** Applies the brand's colour to the whole app, including Vant's controls. */
export function applyTheme(brandColour: string): void {
  const { style } = document.documentElement
  style.setProperty('--accent-bright', brandColour)
  style.setProperty('--accent', readable(brandColour))
}

/** Darkens a colour until it is readable on its own light tone, and white text is readable on it. */
export function readable(hex: string): string {
  const colour = [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)) as Colour
  const light = mix(colour, WHITE, 1 - LIGHT)
  let tone = colour
  for (let black = 0; contrast(tone, light) < CONTRAST; black += 0.01) tone = mix(colour, [0, 0, 0], black)
  return `#${tone.map((part) => part.toString(16).padStart(2, '0')).join('')}`
}

const mix = (one: Colour, other: Colour, part: number) =>
  one.map((value, at) => Math.round(value * (1 - part) + other[at] * part)) as Colour

/** The contrast ratio as defined by WCAG: 1 for no difference, 21 for black on white. */
export function contrast(one: Colour, other: Colour): number {
  const [darker, lighter] = [brightness(one), brightness(other)].sort((a, b) => a - b)
  return (lighter + 0.05) / (darker + 0.05)
}

function brightness(colour: Colour): number {
  const [red, green, blue] = colour.map((part) => {
    const value = part / 255
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}
