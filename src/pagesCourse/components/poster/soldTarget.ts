import type { SharedItem } from '@/kernel_module/common/pageOptions'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { currentUser } from '@/kernel_module/tools/calls/session'
import type { CodeTarget } from '@/kernel_module/utils/share/pageCode'

/** What the code on a product's poster opens. */
export const soldTarget = (route: string, { id }: SharedItem): CodeTarget => ({
  route,
  query: { shareStuId: currentUser().id, comId: id, id },
  regType: REG_TYPE.officialWebsite,
  relationId: id,
  // The gateway knows by the session who shares it.
  more: { licenseCode: undefined, handleUserId: undefined, recommendId: undefined },
})
