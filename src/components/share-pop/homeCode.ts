import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'
import type { CodeTarget } from '@/kernel_module/utils/share/pageCode'
import { consultantOf } from '@/kernel_module/utils/share/sharer'

/** Who looks after the guests that open a code for the home page. */
export interface HomeCodeProps {
  /** the guests' consultant; default: the sharer's */
  teacherId?: string
  /** false: the teacher belongs to another school, which the next three name */
  teacherCardType?: boolean
  oid?: string
  sid?: string
  licenseCode?: string
  regType?: number
}

/** Leaves out empty ids. */
const schoolOf = ({ oid, sid }: HomeCodeProps) => ({ oid: oid || undefined, sid: sid || undefined })

export function homeTarget(props: HomeCodeProps): CodeTarget {
  const { teacherId, teacherCardType = true, regType = 0 } = props
  const user = currentUser()
  const handleUserId = teacherId || consultantOf(user)
  const licenseCode = (!teacherCardType && props.licenseCode) || user.licenseCode
  return {
    ...linkTo('PAGE_HOME', { shareStuId: user.id, ...(teacherCardType ? {} : schoolOf(props)) }),
    regType,
    handleUserId,
    relationId: handleUserId,
    more: { licenseCode },
  }
}
