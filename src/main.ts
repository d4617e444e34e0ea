import { environment } from '@brand/environment'
import { createPinia } from 'pinia'
import { createApp, watchEffect } from 'vue'
import App from './App.vue'
import { installShared } from './components/global'
import { appInfo } from './kernel_module/common/appInfo'
import { launch } from './kernel_module/common/launch'
import { admit, navigationGuard } from './kernel_module/common/navigationGuard'
import { recallReview } from './kernel_module/common/review'
import { $mRouter, resolveRoute } from './kernel_module/common/router'
import { $mRoutesConfig } from './kernel_module/common/routes'
import { installServices } from './kernel_module/common/services'
import { $store } from './kernel_module/store'
import { ensureSession } from './kernel_module/tools/calls/ensureSession'
import { kindOf } from './kernel_module/tools/failure'
import { provideSession } from './kernel_module/tools/calls/session'
import { isAppPage } from './kernel_module/utils/links'
import { findPage } from './pageFiles'
import { getSystemInfoSync, isIosApp } from './phone/device'
import { ignoreHastyTaps } from './phone/hastyTaps'
import { pressByKeys } from './phone/keyPresses'
import { preloadPage, providePages, startPages, topPage } from './phone/pages'
import { shareSound } from './phone/soundFocus'
import { within } from './phone/timing'
// Import before our styles. Otherwise, Vant's base.css loads with the first control and overrides them.
import 'vant/es/style/base.css'
import './styles/index.css'
import { applyTheme } from './styles/theme'

// Ignore rejections of requests that nobody awaits; only real bugs should surface.
window.addEventListener('unhandledrejection', (event) => {
  if (kindOf(event.reason) !== 'fault') event.preventDefault()
})

/** in milliseconds; then the first page shows even without a session, and its requests keep waiting for one */
const PATIENCE = 8000

async function start() {
  const app = createApp(App)
  const phone = getSystemInfoSync()
  app.use(createPinia())
  installShared(app)
  installServices(app, phone)
  shareSound(document)
  ignoreHastyTaps()
  pressByKeys()
  applyTheme(appInfo.accent)
  if (isIosApp()) void import('./phone/textSize').then(({ followTextSize }) => followTextSize())
  watchEffect(() => {
    document.title = [topPage.value?.title, environment.displayName].filter(Boolean).join(' - ')
  })

  recallReview()
  provideSession($store.user)
  $mRouter.beforeEach(navigationGuard)
  $store.global.setSystemInfo(phone)

  const entry = $mRoutesConfig.PAGE_HOME
  providePages({ entry, find: findPage, admit: (to) => (isAppPage(to.route) ? admit(resolveRoute(to)) : to) })
  void preloadPage(location.hash || entry)
  // The app was closed while the user was choosing a school, so nobody is signed in.
  const { userInfo, hasLogin, FedLogOut } = $store.user
  if (userInfo.telphone && !hasLogin) FedLogOut().catch(() => {})
  await within(
    PATIENCE,
    ensureSession().catch(() => {}),
  )

  startPages()
  app.mount('#app')
  launch(app)
  if (matchMedia('(any-pointer: fine)').matches)
    void import('./phone/mouse').then(({ dragByMouse }) => dragByMouse())
}

void start()
