/** As many modules are drawn at first; the others can wait until the learner scrolls. */
export const FIRST_DRAWN = 4

/** Where a module's content comes from, by the module's type. The early calls of a cold start know it, too. */
const resources: Record<string, string | undefined> = {
  ActivityBannerRevision: 'getCommonBanners',
  EbookListRevision: 'getEbooks',
  JobListRevision: 'getPositions',
  JobLiveListRevision: 'getJobLives',
  JobStoreListRevision: 'getJobStores',
  MatListRevision: 'getMats',
  Recommend: 'getRecommendOld',
  StuWallet: 'getStuWallet',
}

export function contentPath({ itemType, id }: { itemType: string; id: string }): string | undefined {
  const resource = resources[itemType]
  return resource && `/b/material/wxapp/comCardItemRelaRevision/${resource}/${id}`
}
