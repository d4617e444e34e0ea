/** Vant renders these controls as <div>s, which ignore the keyboard. The keys match those of native controls. */
const KEYS = {
  ' ': '[role="button"], [role="switch"], [role="checkbox"], [role="radio"]',
  Enter: '[role="button"]',
}
const OWN = 'button, a, input'

/** Makes Vant's controls work with a keyboard. Without this, the space bar would scroll the page. */
export function pressByKeys(): void {
  document.addEventListener('keydown', (event) => {
    const { key, target, repeat } = event
    if (!(target instanceof HTMLElement) || target.matches(OWN)) return
    if (!(key in KEYS) || !target.matches(KEYS[key as keyof typeof KEYS])) return
    event.preventDefault()
    if (!repeat) target.click()
  })
}
