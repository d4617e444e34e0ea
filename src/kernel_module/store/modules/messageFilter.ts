/*
 * Replaces unwanted words in chat texts according to rules from the backend. The first text
 * triggers the request, and later ones use the stored rules, even if the list turned out empty.
 */
import { defineStore } from 'pinia'
import type { FilterRule } from '@/kernel_module/api/paths'
import { getAction } from '../../api/api'
import { globel } from '../../api/globel'
import { inSession } from '../../tools/calls/session'
import { replaceRegExp } from '../../utils/util'
import { personal } from '../sessionEnd'

/** Masks words that the organisation doesn't want in live chats. */
export const useMessageFilterStore = personal(
  defineStore('messageFilter', {
    state: () => ({
      filterRulesList: [] as FilterRule[],
      /** the rules were requested, even if that failed: chats don't wait for them twice */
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
        // A failed request counts as an empty list, so messages still appear, though unmasked, and
        // the rules aren't requested again while `isLoaded` stays set.
        const rules = await inSession(answer.catch(() => []))
        this.update({ isLoaded: true, filterRulesList: rules ?? [] })
        return this.filterRulesList
      },
      async filterKeyWord<T>(text: T): Promise<T | string> {
        // Other values, such as objects, come back unchanged and without loading the rules.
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
