/** What each tab provides to the home page. `PullDownRefresh` and `ReachBottom` are fixed names; `Reload` follows them. */
export interface HomeBody {
  PullDownRefresh?: () => unknown
  /** like `PullDownRefresh`, but keeps the learner's choices */
  Reload?: () => unknown
  ReachBottom?: () => unknown
}
