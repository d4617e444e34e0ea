import { defineStore } from 'pinia'
import { watch } from 'vue'
import { changeOption, topPage } from '@/phone/pages'
import { onPushReceive, onPushTap, setBadge, type PushMessage } from '@/phone/push'
import { removeStorage } from '@/phone/storage'
import { $mRouter, type RouteDescriptor } from '../../common/router'
import { $mRoutesConfig } from '../../common/routes'
import { isAwaitingLogin } from '../../tools/calls/refusedSession'
import { isAppPage, readLinkQuery, targetFields } from '../../utils/links'
import { persistent } from '../persistent'

/** The page that a notice leads to; `query` is a JSON text. */
interface Notice {
  route?: string
  query?: string
  payload?: Notice
}

/** Some push services wrap the notice once more. */
function noticeOf(message: PushMessage): Notice | undefined {
  const payload = message.payload as Notice | undefined
  return [payload, payload?.payload].find((notice) => notice?.route)
}

/** Whoever is asked to sign in again comes to the page afterwards: until then it would wait for its answers. */
function open(to: RouteDescriptor): void {
  const page = topPage.value
  if (!page || !isAwaitingLogin.value || `/${page.route}` !== $mRoutesConfig.LOGIN) return $mRouter.push(to)
  const later = { ...targetFields(to), navType: 'push' }
  for (const [name, value] of Object.entries(later)) changeOption(page, name, String(value))
}

/** The push notices of this phone, and where a tap on one leads. */
export const useNotificationStore = defineStore('notification', {
  state: () => ({
    unReadNoticeList: persistent('unReadNoticeList', []),
    /** Those of the list that the app's icon counts. */
    untappedNotices: persistent('untappedNotices', []),
    /** A tapped notice has opened a page in this run of the app. */
    isClickNotification: false,
  }),
  actions: {
    SET_IS_CLICK(isClicked: boolean) {
      this.isClickNotification = isClicked
    },
    CLEAR_UNREAD_NOTICE() {
      this.unReadNoticeList = []
      removeStorage('unReadNoticeList')
      this.untappedNotices = []
    },
    SET_UNREAD_NOTICE_LIST(list: PushMessage[]) {
      this.unReadNoticeList = list
      this.untappedNotices = list
    },
    PUSH_UNREAD_NOTICE_LIST(message: PushMessage) {
      this.unReadNoticeList = [...this.unReadNoticeList, message]
      this.untappedNotices = [...this.untappedNotices, message]
    },
    /** Takes out the notices of a page that the learner has seen without them. */
    forgetNotices(isSeen: (to: { route: string; query: Record<string, unknown> }) => boolean) {
      const isOther = (message: PushMessage) => {
        const { route = '', query } = noticeOf(message) ?? {}
        return !isSeen({ route, query: readLinkQuery(query) })
      }
      if (this.unReadNoticeList.every(isOther)) return
      this.unReadNoticeList = this.unReadNoticeList.filter(isOther)
      this.untappedNotices = this.untappedNotices.filter(isOther)
    },
    /** Once a run: each call listens anew. */
    listenNotificationEvent() {
      onPushReceive((message) => this.PUSH_UNREAD_NOTICE_LIST(message))
      onPushTap((message) => this.receiveNotification(message))
      const tellIcon = () => void setBadge(this.untappedNotices.length).catch(() => {})
      watch(() => this.untappedNotices.length, tellIcon, { immediate: true })
      // What arrived while the app was away has left a number of its own there.
      document.addEventListener('visibilitychange', tellIcon)
    },
    async receiveNotification(message: PushMessage) {
      const text = JSON.stringify(message.payload)
      const isSame = ({ payload }: PushMessage) => JSON.stringify(payload) === text
      const notice = noticeOf(message)
      if (notice?.route) {
        this.SET_IS_CLICK(true)
        const route = isAppPage(notice.route) ? notice.route : $mRoutesConfig.PAGE_HOME
        open({ route, query: { ...readLinkQuery(notice.query), isPushNotification: 1 } })
        // One that arrived while the app ran is there already.
        if (!this.unReadNoticeList.some(isSame)) this.PUSH_UNREAD_NOTICE_LIST(message)
      }
      const tapped = this.untappedNotices.findIndex(isSame)
      this.untappedNotices = this.untappedNotices.filter((_, at) => at !== tapped)
    },
  },
})
