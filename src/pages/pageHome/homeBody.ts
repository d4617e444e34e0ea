/** What each tab provides to the home page. */
export interface HomeBody {
  PullDownRefresh?: () => unknown
  /** like `PullDownRefresh`, but keeps the learner's choices */
  Reload?: () => unknown
  ReachBottom?: () => unknown
}
