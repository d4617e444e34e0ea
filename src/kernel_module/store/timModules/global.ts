import { defineStore } from 'pinia'
import type { SystemInfo } from '@/phone/device'
import { showToast, type ToastOptions } from '@/phone/screen'

const TOAST_TIME = 800

/** The state of messaging, and the phone's data that it needs. A logout keeps it. */
export const useGlobalStore = defineStore('global', {
  state: () => ({
    systemInfo: {} as Partial<SystemInfo>,
    /** messaging for staff is ready */
    isSdkReady: false,
    isCalling: false,
  }),
  getters: {
    /** Not used here, but its name is fixed: keep it. Unlike the global `isIphoneX`, it checks the model. */
    isIphoneX: ({ systemInfo }): boolean => !!systemInfo.model?.includes('iPhone X'),
  },
  actions: {
    setSystemInfo(systemInfo: SystemInfo) {
      this.systemInfo = systemInfo
    },
    setSdkReady(isReady: boolean) {
      this.isSdkReady = isReady
    },
    setCalling(isCalling: boolean) {
      this.isCalling = isCalling
    },
    showToast({ title, icon = 'none', duration = TOAST_TIME }: ToastOptions) {
      showToast({ title, icon, duration })
    },
    /** Clears all messaging data. Imports the modules here to keep them out of the first screen's chunk. */
    async resetStore() {
      const [{ useUserProfileStore }, { useConversationStore }] = await Promise.all([
        import('./userProfile'),
        import('./conversation'),
      ])
      useUserProfileStore().resetUser()
      useConversationStore().resetCurrentConversation()
      useConversationStore().resetAllConversation()
    },
  },
})
