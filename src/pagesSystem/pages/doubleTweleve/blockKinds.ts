import type { Component } from 'vue'
import ActivityBanner from './modules/activity-banner.vue'
import EbookList from './modules/ebook-list.vue'
import IntegralList from './modules/integral-list.vue'
import JobList from './modules/job-list.vue'
import JobLiveList from './modules/job-live-list.vue'
import ProductList from './modules/product-list.vue'

/** What draws a block, by the name that the gateway has for its kind. */
export const blockKinds: Record<string, Component | undefined> = {
  ActivityBanner,
  EbookList,
  IntegralList,
  JobList,
  JobLiveList,
  ProductList,
}

/** Products are what the page is about: no entry leads to them. */
export const hasEntry = ({ itemType }: { itemType: string }) => itemType !== 'ProductList'
