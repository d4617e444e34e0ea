/*
 * Hooks a campaign page into sharing: when `onShareOf` runs the callback, the campaign's id and
 * name, the sharer's details and the caller's `page` options become one `pageShare` record.
 */
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { pageShare, type SharedPage } from '@/kernel_module/utils/share/shareLink'
import { onShareOf } from '@/phone/pages'

/** Makes a page of a score tool shareable. */
export function onShareCampaign(
  campaign: () => { id: string; name: string } | null | undefined,
  page: () => Pick<SharedPage, 'route' | 'query'> & { isNamed?: boolean } = () => ({}),
): void {
  onShareOf(campaign, ({ id, name }) => {
    const { shortOrgName = '', id: recommendId } = currentUser()
    // Read inside the callback, so the options are those at that moment. `recommendId` is spread
    // in last and wins over one in `query`.
    const { route, query, isNamed = true } = page()
    return pageShare({
      title: `${shortOrgName}    ${name}`,
      regType: REG_TYPE.estimate,
      relationId: id,
      route,
      query: { ...query, recommendId },
      more: isNamed ? { name: encodeURIComponent(name) } : {},
    })
  })
}
