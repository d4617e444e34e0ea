/** What Vant draws as boxes: by themselves only touches reach them. The keys are those that press a browser's own ones. */
const KEYS = {
  ' ': '[role="button"], [role="switch"], [role="checkbox"], [role="radio"]',
  Enter: '[role="button"]',
}
const OWN = 'button, a, input'

/** A keyboard answers questions and turns switches, too. Without this, "Space" would scroll the page instead. */
export function pressByKeys(): void {
  document.addEventListener('keydown', (event) => {
    const { key, target, repeat } = event
    if (!(target instanceof HTMLElement) || target.matches(OWN)) return
    if (!(key in KEYS) || !target.matches(KEYS[key as keyof typeof KEYS])) return
    event.preventDefault()
    if (!repeat) target.click()
  })
}
