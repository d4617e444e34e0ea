/*
 * Maps the backend's name of a module to the component that draws it. Four modules are imported
 * directly, and the others come from the one chunk laterModules, wrapped by laterPart with a
 * placeholder. Being a Map, the table finds nothing for inherited names such as 'constructor'.
 */
import type { Component } from 'vue'
import { firstScreen } from '@/kernel_module/tools/firstScreen'
import { laterPart } from '../laterPart'
import ModuleWaiting from './module-waiting.vue'
import ActivityBannerRevision from './modules/activity-banner-revision.vue'
import BizCard from './modules/biz-card.vue'
import BizCardRevision from './modules/biz-card-revision.vue'
import Recommend from './modules/recommend.vue'

/**
 * Just a type, so it doesn't pull the chunk in, but a misspelt name in the table fails to compile.
 */
type Later = typeof import('./modules/laterModules')

async function loadLater(name: keyof Later): Promise<Component> {
  // The chunk is requested only after this has resolved, even if a later module is drawn earlier.
  // Repeated imports share one loaded chunk.
  await firstScreen
  return (await import('./modules/laterModules'))[name]
}

/**
 * Vue would wait 200 ms by default before it shows the loading component. With 0 the placeholder
 * is there at once.
 */
const later = (name: keyof Later) => laterPart(() => loadLater(name), ModuleWaiting, { delay: 0 })

/** All modules that a school can put on its start page, by the backend's name. */
export const modules = new Map<string, Component>(
  Object.entries({
    ActivityBannerRevision,
    actSkip: later('actSkip'),
    BizCard,
    BizCardRevision,
    EbookListRevision: later('EbookListRevision'),
    IntegralCenterRevision: later('IntegralCenterRevision'),
    JobListRevision: later('JobListRevision'),
    JobLiveListRevision: later('JobLiveListRevision'),
    JobStoreListRevision: later('JobStoreListRevision'),
    MatListRevision: later('MatListRevision'),
    Recommend,
    StuWallet: later('StuWallet'),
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

/** Hidden in review mode. */
export const hiddenInReview = new Set(['JobListRevision', 'JobLiveListRevision', 'EbookListRevision'])
