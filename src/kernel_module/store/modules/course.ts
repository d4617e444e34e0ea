import { defineStore } from 'pinia'
import { persistent } from '../persistent'
import type { Advert } from '../types'

const state = () => ({
  currentModuleId: '',
  /** the open product column */
  currentIndex: 0,
  adList: [] as Advert[],
  /** the advertisement whose icon floats over the home page */
  currentAdd: {} as Advert,
  distributionList: {} as Advert,
  /** the last choices in the course tab: subject, template, and the tag by its page and its position there */
  searchId: persistent('searchId', 0),
  templateId: persistent('templateId', 0),
  tagIndex: persistent('tagIndex', 0),
  nextIndex: persistent('nextIndex', 0),
})

/** Choices in the course tab, and the organisation's advertisements. */
export const useCourseStore = defineStore('course', {
  state,
  actions: {
    update(fields: Partial<Pick<ReturnType<typeof state>, 'currentModuleId' | 'currentIndex'>>) {
      Object.assign(this.$state, fields)
    },
    updateList(list: Advert[]) {
      this.adList = list
    },
    updateDistributionList(poster: Advert) {
      this.distributionList = poster
    },
    /** Chooses the first advertisement with this picture. If there is none, the current one stays. */
    updateCurrentAdd(picture: 'posterUrl' | 'iconUrl' = 'posterUrl') {
      if (!this.adList.length) this.currentAdd = {}
      else this.currentAdd = this.adList.find((advert) => advert[picture]) ?? this.currentAdd
    },
    setSearchId(id: string | number) {
      this.searchId = id
    },
    setTemplateId(id: string | number) {
      this.templateId = id
    },
    setTagIndex(index: number) {
      this.tagIndex = index
    },
    setNextIndex(index: number) {
      this.nextIndex = index
    },
  },
})
