import { environment } from '@brand/environment'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { installShared } from './components/global'
import { appInfo } from './kernel_module/common/appInfo'
import { launch } from './kernel_module/common/launch'
import { admit, navigationGuard } from './kernel_module/common/navigationGuard'
import { findPage, preloadPage } from './kernel_module/common/pageFiles'
import { $mRouter, foldTabs } from './kernel_module/common/router'
import { $mRoutesConfig } from './kernel_module/common/routes'
import { installServices } from './kernel_module/common/services'
import { $store } from './kernel_module/store'
import { isLoggedOut, provideSession } from './kernel_module/tools/session'
import { getSystemInfoSync } from './phone/device'
import { startPages } from './phone/pages'
import './styles/index.css'
import { applyTheme } from './styles/theme'

// A call cut off by a logout has nothing to tell: the learner already sees the login page.
window.addEventListener('unhandledrejection', (event) => {
  if (isLoggedOut(event.reason) || typeof event.reason === 'string') event.preventDefault()
})

async function start() {
  const app = createApp(App)
  app.use(createPinia())
  installShared(app)
  installServices(app)
  applyTheme(appInfo.theme)
  document.title = environment.displayName

  provideSession($store.user)
  $mRouter.beforeEach(navigationGuard)
  $store.global.setSystemInfo(getSystemInfoSync())

  const entry = $mRoutesConfig.PAGE_HOME
  void preloadPage(location.hash || entry)
  // Everybody who looks around has at least a visitor's session; without one the pages show what they can.
  if (!$store.user.userInfo || !$store.user.userInfo.access_token) {
    await $store.user.loginByAnonymous().catch(() => {})
  }

  startPages({ entry, find: findPage, admit: (to) => admit(foldTabs(to)) })
  app.mount('#app')
  launch(app)
}

void start()
