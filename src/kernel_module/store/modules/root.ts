import { defineStore } from 'pinia'
import { persistent } from '../persistent'

/** Values that single pages pass to each other, and the user's answer to the agreement. */
export const useRootStore = defineStore('root', {
  state: () => ({
    cityName: '',
    /** the chosen job tags as JSON: a list of `id` and `tagName` */
    expectTag: '',
    /** "1" once the user has agreed */
    agreement: persistent('agreement', '0'),
    alertAgree: false,
  }),
  actions: {
    selectCityName(name: string) {
      this.cityName = name
    },
    selectExpectTag(tags: string) {
      this.expectTag = tags
    },
    setAgreement(answer: '0' | '1') {
      this.agreement = answer
    },
    setAlertAgree(isAsked: boolean) {
      this.alertAgree = isAsked
    },
  },
})
