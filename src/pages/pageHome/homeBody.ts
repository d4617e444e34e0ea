/** What the home page asks of the body on show. */
export interface HomeBody {
  PullDownRefresh?: () => unknown
  /** The same without leaving the place that the learner has chosen, where pulling down begins anew. */
  Reload?: () => unknown
  ReachBottom?: () => unknown
}
