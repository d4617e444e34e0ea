import { watch, type App } from 'vue'
import { report } from '@/kernel_module/lib/report'
import { $store } from '@/kernel_module/store'
import { followOtherWindow } from '@/kernel_module/store/otherWindow'
import { onSessionEnd } from '@/kernel_module/store/sessionEnd'
import { untilLoaded } from '@/phone/appFiles'
import { bus } from '@/phone/bus'
import { connectPhone } from '@/phone/connectPhone'
import { getSystemInfo, leaveApp } from '@/phone/device'
import { onLeaveApp, openPages, reloadWhenShown } from '@/phone/pages'
import { pauseAll } from '@/phone/soundFocus'
import { getStored, removeStorage } from '@/phone/storage'
import { watchForUpdate } from '@/phone/update'
import { firstScreen } from '../tools/firstScreen'
import { log } from '../tools/log'
import { LATE_PAPERS, unsentPlaces } from '../tools/unsent'
import { appInfo } from './appInfo'
import { config } from './config'
import { decideReview } from './review'
import { headerHeight } from './services'

/** in milliseconds; lets the first page load before the consent notice */
const CONSENT_AFTER = 800

/** Starts push notifications and tracking, which need the user's consent. */
function startServices(): void {
  $store.notification.listenNotificationEvent()
  if (config.saServerUrl) report(({ $sa }) => $sa.start())
}

/** Keeps staff connected to messaging while they are signed in as a teacher. */
function followStaff(): void {
  const staffId = () => ($store.user.isTeacher && $store.user.hasLogin ? $store.user.userInfo.id : undefined)
  watch(
    staffId,
    async (id, last) => {
      if (id === last) return
      await firstScreen
      try {
        const { $timInit } = await import('../utils/learn-chat/timInit')
        await (id ? $timInit.init() : $timInit.timLogout())
      } catch (error) {
        log.warn('staff messaging', error)
      }
    },
    { immediate: true },
  )
}

/** Once their learner is signed in, hands in exam papers that couldn't be sent offline, and asks about late payments. */
function finishEarlier(): void {
  watch(
    () => $store.user.hasLogin && `${$store.user.userInfo.id} ${appInfo.orgCode}`,
    async (learner) => {
      if (!learner) return
      if (unsentPlaces(LATE_PAPERS).length)
        (await untilLoaded(() => import('../exam/latePapers'))).sendLatePapers()
      if (!getStored('payments', []).length) return
      await firstScreen
      void (await untilLoaded(() => import('../pay/latePayments'))).awaitSchool()
    },
    { immediate: true },
  )
}

/** Reloads the data of a stored session, which are as old as the last login. */
async function renewKeptSession(): Promise<void> {
  if (!$store.user.hasLogin) return
  await firstScreen
  const { renewLearner } = await import('../store/renewal')
  if ($store.user.hasLogin) await renewLearner()
}

/** Runs once after start-up, in the background. */
export function launch(app: App): void {
  onLeaveApp(leaveApp)
  void connectPhone()
  watchForUpdate()
  bus.on('pauseVideo', pauseAll)
  // If the app was killed, the video player couldn't clear this.
  removeStorage('isNeedVideoPlayer')

  void getSystemInfo().then((info) => {
    appInfo.platform = info.platform
    Object.assign(app.config.globalProperties, headerHeight(info))
  })

  $store.user.GetSystemVersion().then(decideReview, () => {})
  if ($store.root.agreement === '0') setTimeout(() => $store.root.setAlertAgree(true), CONSENT_AFTER)
  const hasAgreed = () => $store.root.agreement === '1'
  if (hasAgreed()) startServices()
  else watch(hasAgreed, startServices, { once: true })
  renewKeptSession().catch(() => {})
  followStaff()
  finishEarlier()
  document.addEventListener('visibilitychange', () => !document.hidden && followOtherWindow($store.user))
  // Pages below the top one still show the previous user's data: rebuild them when they show again.
  onSessionEnd((legacy) => {
    for (const page of openPages.slice(0, -1)) {
      // After a visitor's login, only reload them, so that searches and other inputs stay.
      if (legacy === 'choices' && page.hooks.mounted) reloadWhenShown(page)
      else page.awake = false
    }
  })
}
