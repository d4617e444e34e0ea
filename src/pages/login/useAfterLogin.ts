import { ref } from 'vue'
import { appInfo } from '@/kernel_module/common/appInfo'
import { $store } from '@/kernel_module/store'
import { loadMemberships } from '@/kernel_module/store/membership'
import type { UserInfo } from '@/kernel_module/store/types'
import { log } from '@/kernel_module/tools/log'
import { notificationSetting } from '@/kernel_module/utils/notificationSetting'
import { topPage, usePageRecord } from '@/phone/pages'
import { openTarget } from './loginTarget'
import type { OrgOption } from './org-chooser.vue'

/** What follows a login: the choice of a school where there are several, then the page that asked for the login. */
export function useAfterLogin() {
  const page = usePageRecord()
  const { options } = page
  const licenseCode = options.licenseCode || options.ocode
  const orgList = ref<OrgOption[]>([])
  const isChoosing = ref(false)

  function leave(): void {
    loadMemberships()
    notificationSetting().catch((error) => log.warn('notifications', error))
    // Who has gone back meanwhile stays where they are.
    if (topPage.value === page) openTarget(options)
  }

  function goOn({ busOptions = [] }: UserInfo): void {
    // A shared link has chosen already.
    const isChosen = appInfo.isCustomize || (!!licenseCode && licenseCode === $store.user.userInfo.ocode)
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

  /** Whoever is signed in for the wanted school already has nothing to do here. */
  function isSignedIn(): boolean {
    const { hasLogin, userInfo } = $store.user
    const isWanted = !licenseCode || licenseCode === userInfo.ocode
    return !('logout' in options) && hasLogin && !!userInfo.access_token && !!userInfo.oid && isWanted
  }

  async function forward(): Promise<void> {
    const { oid = '', studentHandleUserId, handleUserId } = $store.user.userInfo
    if (!appInfo.isCustomize) {
      await $store.user.switchCard({ oid, handleUserId: studentHandleUserId || handleUserId })
    }
    leave()
  }

  return { licenseCode, orgList, isChoosing, goOn, chooseOrg, cancel, isSignedIn, forward }
}
