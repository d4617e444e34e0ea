import { defineStore } from 'pinia'
import { changeOption, topPage } from '@/phone/pages'
import { onPushReceive, onPushTap, setBadge, type PushMessage } from '@/phone/push'
import { removeStorage } from '@/phone/storage'
import { $mRouter, type RouteDescriptor } from '../../common/router'
import { $mRoutesConfig } from '../../common/routes'
import { isAwaitingLogin } from '../../tools/calls/refusedSession'
import { isAppPage, readLinkQuery, targetFields } from '../../utils/links'
import { persistent } from '../persistent'

/** The page that a notification opens; `query` is JSON. */
interface Notice {
  route?: string
  query?: string
  payload?: Notice
}

/** Some push services wrap the payload once more. */
function noticeOf(message: PushMessage): Notice | undefined {
  const payload = message.payload as Notice | undefined
  return [payload, payload?.payload].find((notice) => notice?.route)
}

/** If the learner is signing in again, opens the page after the login: its requests would wait for that anyway. */
function open(to: RouteDescriptor): void {
  const page = topPage.value
  if (!page || !isAwaitingLogin.value || `/${page.route}` !== $mRoutesConfig.LOGIN) return $mRouter.push(to)
  const later = { ...targetFields(to), navType: 'push' }
  for (const [name, value] of Object.entries(later)) changeOption(page, name, String(value))
}

/** The push notifications on this phone, and the pages they open. */
export const useNotificationStore = defineStore('notification', {
  state: () => ({
    unReadNoticeList: persistent('unReadNoticeList', []),
    /** a tapped notification has opened a page since the app started */
    isClickNotification: false,
  }),
  actions: {
    SET_IS_CLICK(isClicked: boolean) {
      this.isClickNotification = isClicked
    },
    CLEAR_UNREAD_NOTICE() {
      this.unReadNoticeList = []
      removeStorage('unReadNoticeList')
    },
    SET_UNREAD_NOTICE_LIST(list: PushMessage[]) {
      this.unReadNoticeList = list
    },
    PUSH_UNREAD_NOTICE_LIST(message: PushMessage) {
      this.unReadNoticeList = [...this.unReadNoticeList, message]
    },
    /** Call this once per app start: each call adds listeners. */
    listenNotificationEvent() {
      onPushReceive((message) => this.PUSH_UNREAD_NOTICE_LIST(message))
      onPushTap((message) => this.receiveNotification(message))
      // Each notification sets a number on the app's icon, also while the app is open.
      const clearBadge = () => void setBadge(0).catch(() => {})
      clearBadge()
      document.addEventListener('visibilitychange', clearBadge)
    },
    async receiveNotification(message: PushMessage) {
      const notice = noticeOf(message)
      if (!notice?.route) return
      this.SET_IS_CLICK(true)
      const route = isAppPage(notice.route) ? notice.route : $mRoutesConfig.PAGE_HOME
      open({ route, query: { ...readLinkQuery(notice.query), isPushNotification: 1 } })
      // If it arrived while the app was running, it is in the list already.
      const text = JSON.stringify(message.payload)
      const isStored = this.unReadNoticeList.some(({ payload }) => JSON.stringify(payload) === text)
      if (!isStored) this.PUSH_UNREAD_NOTICE_LIST(message)
    },
  },
})
