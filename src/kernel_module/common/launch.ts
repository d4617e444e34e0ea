import { watch, type App } from 'vue'
import { report } from '@/kernel_module/lib/report'
import { $store } from '@/kernel_module/store'
import { followOtherWindow } from '@/kernel_module/store/otherWindow'
import { onSessionEnd } from '@/kernel_module/store/sessionEnd'
import { untilLoaded } from '@/phone/appFiles'
import { bus } from '@/phone/bus'
import { connectPhone, getSystemInfo, leaveApp } from '@/phone/device'
import { getCurrentPages, onLeaveApp, reloadWhenShown } from '@/phone/pages'
import { pauseAll } from '@/phone/soundFocus'
import { removeStorage } from '@/phone/storage'
import { watchForUpdate } from '@/phone/update'
import { firstScreen } from '../tools/firstScreen'
import { log } from '../tools/log'
import { LATE_PAPERS, unsentPlaces } from '../tools/unsent'
import { appInfo } from './appInfo'
import { config } from './config'
import { decideReview } from './review'
import { headerHeight } from './services'

/** The consent notice comes when the first page is there, not together with what that page still waits for. */
const CONSENT_AFTER = 800

/** What tells others about this phone; the learner has agreed to it. */
function startServices(): void {
  $store.notification.listenNotificationEvent()
  if (config.saServerUrl) report(({ $sa }) => $sa.start())
}

/** Staff can be written to for as long as somebody is signed in as a teacher. */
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

/** Papers that had to wait for the line go in as soon as their learner is there. */
function handInLatePapers(): void {
  watch(
    () => $store.user.hasLogin && `${$store.user.userInfo.id} ${appInfo.orgCode}`,
    async (learner) => {
      if (!learner || !unsentPlaces(LATE_PAPERS).length) return
      const { sendLatePapers } = await untilLoaded(() => import('../exam/latePapers'))
      sendLatePapers()
    },
    { immediate: true },
  )
}

/** What is known of who is still signed in is as old as their last login. */
async function renewKeptSession(): Promise<void> {
  if (!$store.user.hasLogin) return
  await firstScreen
  const { renewLearner } = await import('../store/renewal')
  if ($store.user.hasLogin) await renewLearner()
}

/** Runs once, after the first page is on its way; nothing waits for it. */
export function launch(app: App): void {
  onLeaveApp(leaveApp)
  void connectPhone()
  watchForUpdate()
  bus.on('pauseVideo', pauseAll)
  // A player that was killed cannot clear its mark itself.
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
  handInLatePapers()
  document.addEventListener('visibilitychange', () => !document.hidden && followOtherWindow($store.user))
  // Covered pages still show what they had for the last person; they begin anew for the next.
  onSessionEnd((legacy) => {
    for (const page of getCurrentPages().slice(0, -1)) {
      // A visitor who has signed in finds their search as it was, with what it finds for a learner.
      if (legacy === 'choices' && page.hooks.mounted) reloadWhenShown(page)
      else page.awake = false
    }
  })
}
