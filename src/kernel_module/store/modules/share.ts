import { defineStore } from 'pinia'

/** Whether the app was opened by a shared link, and its page. */
export const useShareStore = defineStore('share', {
  state: () => ({ isShare: false, shareRoute: '' }),
  actions: {
    SET_ISSHARE(isShare: boolean) {
      this.isShare = isShare
    },
    SET_SHARE_ROUTE(route: string) {
      this.shareRoute = route
    },
    async SetShareInfo(route: string) {
      this.SET_ISSHARE(true)
      this.SET_SHARE_ROUTE(route)
    },
    async clearShareInfo() {
      this.SET_ISSHARE(false)
      this.SET_SHARE_ROUTE('')
    },
  },
})
