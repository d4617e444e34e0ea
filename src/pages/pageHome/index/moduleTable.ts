import type { Component } from 'vue'
import { laterPart } from '../laterPart'
import ModuleWaiting from './module-waiting.vue'
import actSkip from './modules/act-skip.vue'
import ActivityBannerRevision from './modules/activity-banner-revision.vue'
import BizCard from './modules/biz-card.vue'
import BizCardRevision from './modules/biz-card-revision.vue'
import EbookListRevision from './modules/ebook-list-revision.vue'
import IntegralCenterRevision from './modules/integral-center-revision.vue'
import JobListRevision from './modules/job-list-revision.vue'
import JobLiveListRevision from './modules/job-live-list-revision.vue'
import JobStoreListRevision from './modules/job-store-list-revision.vue'
import MatListRevision from './modules/mat-list-revision.vue'
import Recommend from './modules/recommend.vue'
import StuWallet from './modules/stu-wallet.vue'

type Showcase = typeof import('./modules/showcaseModules')

const later = (name: keyof Showcase) =>
  laterPart(async () => (await import('./modules/showcaseModules'))[name], ModuleWaiting, {
    delay: 0,
  })

/** Every module that an organisation can place on its start page, by the platform's name for it. */
export const modules = new Map<string, Component>(
  Object.entries({
    ActivityBannerRevision,
    actSkip,
    BizCard,
    BizCardRevision,
    EbookListRevision,
    IntegralCenterRevision,
    JobListRevision,
    JobLiveListRevision,
    JobStoreListRevision,
    MatListRevision,
    Recommend,
    StuWallet,
    HpOrgContact: later('HpOrgContact'),
    HpOrgHoner: later('HpOrgHoner'),
    HpOrgIntro: later('HpOrgIntro'),
    HpTeacherIntro: later('HpTeacherIntro'),
    OffcialBannerRevision: later('OffcialBannerRevision'),
    OrgDynamic: later('OrgDynamic'),
    OrgDynamicRevision: later('OrgDynamic'),
    OrgIntro: later('OrgIntro'),
    OrgIntroRevision: later('OrgIntroRevision'),
    TeacherIntro: later('TeacherIntro'),
    TeacherIntroRevision: later('TeacherIntroRevision'),
  }),
)

/** What a store's reviewer does not see. */
export const hiddenInReview = new Set(['JobListRevision', 'JobLiveListRevision', 'EbookListRevision'])
