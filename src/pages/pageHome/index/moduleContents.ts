import {
  getModuleContent,
  getOrgNameAndLabel,
  getOrgTeacherInfo,
  getTeacherIntro,
} from '@/kernel_module/api/paths'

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
  OffcialBannerRevision: 'getCommonBanners',
  Recommend: 'getRecommendOld',
  StuWallet: 'getStuWallet',
}

/** Calls that are told which module asks. */
const questions: Record<string, string | undefined> = {
  BizCard: getOrgTeacherInfo,
  BizCardRevision: getOrgTeacherInfo,
  OrgIntro: getOrgNameAndLabel,
  OrgIntroRevision: getOrgNameAndLabel,
  TeacherIntro: getTeacherIntro,
  TeacherIntroRevision: getTeacherIntro,
}

export function contentPath({ itemType, id }: { itemType: string; id: string }): string | undefined {
  const itemId = encodeURIComponent(id)
  if (questions[itemType]) return `${questions[itemType]}?itemId=${itemId}`
  return resources[itemType] && `${getModuleContent}${resources[itemType]}/${itemId}`
}
