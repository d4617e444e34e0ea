type Reports = typeof import('./track')

/** For the first screen: loads the reporting chunk only once there is something to report. */
export function report(tell: (reports: Reports) => void): void {
  // Offline, the chunk can't load. Drop the report.
  void import('./track').then(tell, () => {})
}
