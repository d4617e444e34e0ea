import { defineStore } from 'pinia'
import { persistent } from '../persistent'

/** What single pages hand to one another, and the answer to the agreement. */
export const useRootStore = defineStore('root', {
  state: () => ({
    cityName: '',
    /** The chosen job tags as a JSON text: a list of `id` and `tagName`. */
    expectTag: '',
    /** "1" once the user has agreed. */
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
