import type { Component } from 'vue'
import actSkip from './modules/actSkip.vue'
import ActivityBannerRevision from './modules/ActivityBannerRevision.vue'
import EbookListRevision from './modules/EbookListRevision.vue'
import IntegralCenterRevision from './modules/IntegralCenterRevision.vue'
import JobListRevision from './modules/JobListRevision.vue'
import JobLiveListRevision from './modules/JobLiveListRevision.vue'
import JobStoreListRevision from './modules/JobStoreListRevision.vue'
import MatListRevision from './modules/MatListRevision.vue'
import Recommend from './modules/Recommend.vue'
import Showcase from './modules/showcase.vue'
import StuWallet from './modules/StuWallet.vue'

/** Every module that an organisation can place on its start page, by the platform's name for it. */
export const modules = new Map<string, Component>(
  Object.entries({
    ActivityBannerRevision,
    actSkip,
    EbookListRevision,
    IntegralCenterRevision,
    JobListRevision,
    JobLiveListRevision,
    JobStoreListRevision,
    MatListRevision,
    Recommend,
    StuWallet,
    BizCard: Showcase,
    BizCardRevision: Showcase,
    HpOrgContact: Showcase,
    HpOrgHoner: Showcase,
    HpOrgIntro: Showcase,
    HpTeacherIntro: Showcase,
    OffcialBannerRevision: Showcase,
    OrgDynamic: Showcase,
    OrgDynamicRevision: Showcase,
    OrgIntro: Showcase,
    OrgIntroRevision: Showcase,
    TeacherIntro: Showcase,
    TeacherIntroRevision: Showcase,
  }),
)

/** What a store's reviewer does not see. */
export const hiddenInReview = new Set(['JobListRevision', 'JobLiveListRevision', 'EbookListRevision'])
