import { shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { useLatest } from '@/kernel_module/tools/latest'
import { log } from '@/kernel_module/tools/log'
import { isTold } from '@/kernel_module/tools/session'
import { getPageCode } from '@/kernel_module/utils/share/pageCode'
import { showToast } from '@/phone/screen'
import type { PunchPoster } from './punchPoster'

interface Sign {
  /** the day's task */
  punchId: string
  /** the page that friends come to */
  query: { themeId: string } & Record<string, unknown>
  /** days punched so far */
  days?: number | string
}

/** The sign of a day: its picture, and the code that brings friends to the theme. */
export function useDaySign() {
  const begin = useLatest()
  const posterData = shallowRef<PunchPoster>()

  async function make({ punchId, query, days = '' }: Sign) {
    const isLatest = begin()
    const hideToast = showToast({ title: '日签生成中', icon: 'loading', duration: 10_000, mask: true })
    try {
      const [coverImgUrl, code] = await Promise.all([
        getAction(globel.getOneRandomThemePunchPoster, { punchId }),
        getPageCode({
          route: $mRoutesConfig.PUNCHDETAIL,
          query,
          relationId: query.themeId,
          consultants: ['virtualHandleUserId', 'handleUserId'],
        }),
      ])
      if (!isLatest()) return
      if (!coverImgUrl || !code?.qrcodeUrl) return void showToast({ title: '日签加载失败' })
      const { nickName: name, photo } = $store.user.userInfo
      posterData.value = { name, photo, coverImgUrl, qrcodeUrl: code.qrcodeUrl, fromStartDay: days }
    } catch (reason) {
      if (!isTold(reason)) log.warn('no sign of the day', reason)
    } finally {
      hideToast()
    }
  }

  return { posterData, make, close: () => (posterData.value = undefined) }
}
