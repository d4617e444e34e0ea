import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'
import type { CodeTarget } from '@/kernel_module/utils/share/pageCode'

/** The page that the code on a news poster opens. */
export const newsTarget = ({ id }: { id?: string } = {}): CodeTarget => ({
  ...linkTo('DYNAMICDETSIL', { shareStuId: currentUser().id, comId: id }),
  regType: REG_TYPE.officialWebsite,
  relationId: id,
  more: { licenseCode: undefined },
})
