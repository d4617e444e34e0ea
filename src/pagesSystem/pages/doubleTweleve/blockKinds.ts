import type { Component } from 'vue'
import ActivityBanner from './modules/activity-banner.vue'
import EbookList from './modules/ebook-list.vue'
import IntegralList from './modules/integral-list.vue'
import JobList from './modules/job-list.vue'
import JobLiveList from './modules/job-live-list.vue'
import ProductList from './modules/product-list.vue'

/** Components by the gateway's name for the kind of block. */
export const blockKinds: Record<string, Component | undefined> = {
  ActivityBanner,
  EbookList,
  IntegralList,
  JobList,
  JobLiveList,
  ProductList,
}

/** The product list needs no link: it is the main part of the page. */
export const hasEntry = ({ itemType }: { itemType: string }) => itemType !== 'ProductList'
