import { shallowRef } from 'vue'
import { useMaking } from '@/components/poster/useMaking'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { getPageCode } from '@/kernel_module/utils/share/pageCode'
import { posterSharer } from '@/kernel_module/utils/share/sharer'
import type { OptionsByPage } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import type { PunchPoster } from './punchPoster'

interface Sign {
  /** id of the day's task */
  punchId: string
  /** query of the page that friends open */
  query: OptionsByPage['PUNCHDETAIL'] & { themeId: string }
  /** number of days with a check-in */
  days?: number | string
}

/** Creates the poster of a day, with a QR code that opens the theme. */
export function useDaySign() {
  const { make: makeOne } = useMaking('日签生成中')
  const posterData = shallowRef<PunchPoster>()

  async function make({ punchId, query, days = '' }: Sign) {
    const target = {
      route: $mRoutesConfig.PUNCHDETAIL,
      query,
      relationId: query.themeId,
      consultants: ['virtualHandleUserId' as const, 'handleUserId' as const],
    }
    const made = await makeOne(() =>
      Promise.all([getAction(globel.getOneRandomThemePunchPoster, { punchId }), getPageCode(target)]),
    )
    if (!made) return
    const [coverImgUrl, code] = made
    if (!coverImgUrl || !code?.qrcodeUrl) return showToast({ title: '日签加载失败' })
    posterData.value = { ...posterSharer(), coverImgUrl, qrcodeUrl: code.qrcodeUrl, fromStartDay: days }
  }

  return { posterData, make, close: () => (posterData.value = undefined) }
}
