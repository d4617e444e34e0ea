export interface Theme {
  accent: string
  accentLight: string
  accentText: string
}

/** Gives the whole app, Vant's controls included, the brand's colours. */
export function applyTheme({ accent, accentLight, accentText }: Theme): void {
  const { style } = document.documentElement
  style.setProperty('--accent', accent)
  style.setProperty('--accent-light', accentLight)
  style.setProperty('--accent-text', accentText)
}
