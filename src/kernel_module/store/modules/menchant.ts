/*
 * Holds what is selected in the sidebar as plain fields, which callers change together or singly
 * through one merging action; fields left out keep their values.
 */
import { defineStore } from 'pinia'
import { personal } from '../sessionEnd'

const state = () => ({
  classifyId: '',
  currentModuleId: '',
  modalId: '',
  currentIndex: 0,
  currentTabIndex: undefined as number | undefined,
})

/** The selection in the sidebar of the staff home. */
export const useMenchantStore = personal(
  defineStore('menchant', {
    state,
    actions: {
      update(fields: Partial<ReturnType<typeof state>>) {
        Object.assign(this.$state, fields)
      },
    },
  }),
)
