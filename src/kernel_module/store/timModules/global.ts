import { defineStore } from 'pinia'
import type { SystemInfo } from '@/phone/device'
import { showToast, type ToastOptions } from '@/phone/screen'

const TOAST_TIME = 800

/** What messaging needs to know of the phone, and of its own state. It outlives the session. */
export const useGlobalStore = defineStore('global', {
  state: () => ({
    systemInfo: {} as Partial<SystemInfo>,
    /** The staff's messaging has begun. */
    isSdkReady: false,
    isCalling: false,
  }),
  getters: {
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
    /** Empties what messaging keeps. Its modules come with their first user. */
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
