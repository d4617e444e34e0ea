import { ref } from 'vue'
import type { OrgOption } from '@/components/org-chooser/org-chooser.vue'
import { appInfo } from '@/kernel_module/common/appInfo'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { loadMemberships } from '@/kernel_module/store/membership'
import type { UserInfo } from '@/kernel_module/store/types'
import { isAwaitingLogin } from '@/kernel_module/tools/calls/refusedSession'
import { log } from '@/kernel_module/tools/log'
import { notificationSetting } from '@/kernel_module/utils/notificationSetting'
import { getCurrentPages, reloadPage, topPage, usePageOptions, usePageRecord } from '@/phone/pages'
import { openTarget } from './loginTarget'

/** What follows a login: the choice of a school where there are several, then the page that asked for the login. */
export function useAfterLogin() {
  const page = usePageRecord()
  const options = usePageOptions('LOGIN')
  /** Whose login has run out. They come back to their school, and to the page that waits below. */
  const returning: UserInfo = 'logout' in options && $store.user.hasLogin ? $store.user.userInfo : {}
  /** The school that the wanted page belongs to; empty if a visitor's session has yet to tell. */
  const wantedSchool = options.licenseCode || options.ocode || appInfo.orgCode
  const orgList = ref<OrgOption[]>([])
  const isChoosing = ref(false)

  /** A link names a school; without one, the gateway chooses for whoever signs in for the first time. */
  const schoolOf = (telphone?: string) =>
    options.licenseCode || options.ocode || (telphone === returning.telphone ? returning.ocode : undefined)

  function leave(): void {
    loadMemberships()
    notificationSetting().catch((error) => log.warn('notifications', error))
    // Who has gone back meanwhile stays there, and sees it as a learner does.
    if (topPage.value !== page) return reloadPage(topPage.value)
    const { id, oid } = $store.user.userInfo
    // A link may have been opened above another login page: that one has nothing to ask any more.
    const isLoginBelow = `/${getCurrentPages().at(-2)?.route}` === $mRoutesConfig.LOGIN
    if (returning.id || isLoginBelow) $mRouter.back()
    // What waits below is of no use to anybody else.
    if (options.route || id !== returning.id || oid !== returning.oid) {
      openTarget(options, !!wantedSchool && wantedSchool !== appInfo.orgCode)
    }
  }

  function goOn({ busOptions = [] }: UserInfo): void {
    const { telphone, ocode } = $store.user.userInfo
    const isChosen = appInfo.isCustomize || (!!ocode && ocode === schoolOf(telphone))
    if (isChosen || busOptions.length < 2 || topPage.value !== page) return leave()
    $store.user.SET_HAS_LOGIN(false)
    orgList.value = busOptions
    isChoosing.value = true
    ;(document.activeElement as HTMLElement | null)?.blur()
  }

  async function chooseOrg({ oid }: OrgOption): Promise<void> {
    await $store.user.switchCard({ oid })
    leave()
  }

  /** Without a school nobody is signed in, and the next person on this phone must not be taken for this one. */
  function cancel(): void {
    // The list closes after a choice, too.
    if (!$store.user.hasLogin) $store.user.FedLogOut().catch(() => {})
  }

  /** Whoever is signed in for the wanted school already has nothing to do here, unless that login has run out. */
  function isSignedIn(): boolean {
    const { hasLogin, userInfo } = $store.user
    if (isAwaitingLogin.value) return false
    const isWanted = (schoolOf() ?? userInfo.ocode) === userInfo.ocode
    return !('logout' in options) && hasLogin && !!userInfo.access_token && !!userInfo.oid && isWanted
  }

  async function forward(): Promise<void> {
    const { oid = '', studentHandleUserId, handleUserId } = $store.user.userInfo
    if (!appInfo.isCustomize) {
      await $store.user.switchCard({ oid, handleUserId: studentHandleUserId || handleUserId })
    }
    leave()
  }

  return {
    telphone: returning.telphone,
    schoolOf,
    orgList,
    isChoosing,
    goOn,
    chooseOrg,
    cancel,
    isSignedIn,
    forward,
  }
}
