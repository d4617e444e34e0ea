import {
  getModuleContent,
  getOrgNameAndLabel,
  getOrgTeacherInfo,
  getTeacherIntro,
} from '@/kernel_module/api/paths'

/** Number of modules rendered at first. The others follow when the learner scrolls. */
export const FIRST_DRAWN = 4

/** Endpoint by type of module. Early requests at app start use it, too. */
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

/** Endpoints that take the module's id as a query parameter. */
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
