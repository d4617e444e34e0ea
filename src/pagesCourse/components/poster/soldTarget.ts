import type { SharedItem } from '@/kernel_module/common/pageOptions'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { sharedBySession, type CodeTarget } from '@/kernel_module/utils/share/pageCode'

/** The page that opens from the QR code on a product's poster. */
export const soldTarget = (route: string, { id }: SharedItem): CodeTarget => ({
  route,
  query: { shareStuId: currentUser().id, comId: id, id },
  regType: REG_TYPE.officialWebsite,
  relationId: id,
  more: sharedBySession,
})
