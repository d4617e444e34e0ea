import { defineStore } from 'pinia'
import type { FilterRule } from '@/kernel_module/api/paths'
import { getAction } from '../../api/api'
import { globel } from '../../api/globel'
import { inSession } from '../../tools/calls/session'
import { replaceRegExp } from '../../utils/util'
import { personal } from '../sessionEnd'

/** Masks what the organisation does not want to read in a live chat. */
export const useMessageFilterStore = personal(
  defineStore('messageFilter', {
    state: () => ({
      filterRulesList: [] as FilterRule[],
      /** The rules were asked for, with or without success: a chat does not wait for them twice. */
      isLoaded: false,
    }),
    actions: {
      update(fields: { filterRulesList?: FilterRule[]; isLoaded?: boolean }) {
        Object.assign(this.$state, fields)
      },
      async getKeyWord(): Promise<FilterRule[]> {
        if (this.isLoaded || this.filterRulesList.length) return this.filterRulesList
        const query = { type: 'LiveChat' }
        const answer = getAction(globel.getKeywordFilterRules, query)
        const rules = await inSession(answer.catch(() => []))
        this.update({ isLoaded: true, filterRulesList: rules ?? [] })
        return this.filterRulesList
      },
      async filterKeyWord<T>(text: T): Promise<T | string> {
        if (typeof text !== 'string') return text
        const rules = await this.getKeyWord()
        return replaceRegExp(
          text,
          rules.flatMap(({ rule }) => rule || []),
        )
      },
    },
  }),
)
