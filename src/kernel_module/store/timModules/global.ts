import { defineStore } from 'pinia'
import type { SystemInfo } from '@/phone/device'

/** What messaging needs to know of the phone. */
export const useGlobalStore = defineStore('global', {
  state: () => ({ systemInfo: {} as Partial<SystemInfo> }),
  actions: {
    setSystemInfo(systemInfo: SystemInfo) {
      this.systemInfo = systemInfo
    },
  },
})
