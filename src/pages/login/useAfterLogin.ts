import { ref } from 'vue'
import type { OrgOption } from '@/components/org-chooser/org-chooser.vue'
import { appInfo } from '@/kernel_module/common/appInfo'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { loadMemberships } from '@/kernel_module/store/membership'
import { isAwaitingLogin } from '@/kernel_module/tools/calls/refusedSession'
import type { UserInfo } from '@/kernel_module/tools/calls/session'
import { log } from '@/kernel_module/tools/log'
import { notificationSetting } from '@/kernel_module/utils/notificationSetting'
import { openPages, reloadPage, topPage, usePageOptions, usePageRecord } from '@/phone/pages'
import { openTarget } from './loginTarget'

/**
 * What follows a login: the learner chooses a school if they have several, and then the page that asked for the login
 * opens.
 */
export function useAfterLogin() {
  const page = usePageRecord()
  const options = usePageOptions('LOGIN')
  /** The user whose session has expired. After the login, they return to their school and to the page below. */
  const returning: UserInfo = 'logout' in options && $store.user.hasLogin ? $store.user.userInfo : {}
  /** Links name a school. Without one, the gateway chooses a school at the first login. */
  const linkedSchool = options.licenseCode || options.ocode
  /** The school that the requested page belongs to; empty if there isn't even a visitor's session yet. */
  const wantedSchool = linkedSchool || appInfo.orgCode
  const orgList = ref<OrgOption[]>([])
  const isChoosing = ref(false)

  const schoolOf = (telphone?: string) =>
    linkedSchool || (telphone === returning.telphone ? returning.ocode : undefined)

  function leave(): void {
    loadMemberships()
    notificationSetting().catch((error) => log.warn('notifications', error))
    // If the learner has gone back meanwhile, stay on that page and reload it for the new session.
    if (topPage.value !== page) return void reloadPage(topPage.value)
    const { id, oid } = $store.user.userInfo
    // If a link opened this page above another login page, close that one, too.
    const isLoginBelow = `/${openPages.at(-2)?.route}` === $mRoutesConfig.LOGIN
    if (returning.id || isLoginBelow) $mRouter.back()
    // For another user or school, the pages below are useless.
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

  /**
   * The login isn't complete without a school. End the session, so that the next person on this phone doesn't get it.
   */
  function cancel(): void {
    // The list also closes after a choice.
    if (!$store.user.hasLogin) $store.user.FedLogOut().catch(() => {})
  }

  /** Whether the user is already signed in for the requested school, with a session that hasn't expired. */
  function isSignedIn(): boolean {
    const { hasLogin, userInfo } = $store.user
    if (isAwaitingLogin.value) return false
    const isWanted = (schoolOf() ?? userInfo.ocode) === userInfo.ocode
    return !('logout' in options) && hasLogin && !!userInfo.access_token && !!userInfo.oid && isWanted
  }

  async function forward(): Promise<void> {
    const { oid = '' } = $store.user.userInfo
    if (!appInfo.isCustomize) await $store.user.switchCard({ oid })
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
