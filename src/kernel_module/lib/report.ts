type Reports = typeof import('./track')

/** For what stands on the first screen: it does without what reports until there is something to report. */
export function report(tell: (reports: Reports) => void): void {
  // Without a network there is nobody to tell.
  void import('./track').then(tell, () => {})
}
