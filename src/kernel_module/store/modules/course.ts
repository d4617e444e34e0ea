import { defineStore } from 'pinia'
import { persistent } from '../persistent'
import type { Advert } from '../types'

const state = () => ({
  currentModuleId: '',
  /** The product column that is open. */
  currentIndex: 0,
  adList: [] as Advert[],
  /** The advertisement whose icon floats over the home page. */
  currentAdd: {} as Advert,
  distributionList: {} as Advert,
  /** What the course tab showed last: subject, template, and the tag by its page and its place there. */
  searchId: persistent('searchId', 0),
  templateId: persistent('templateId', 0),
  tagIndex: persistent('tagIndex', 0),
  nextIndex: persistent('nextIndex', 0),
})

/** Choices of the course tab, and the organisation's advertisements. */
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
    /** The first advertisement that has this picture. If none has, the last one stays. */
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
