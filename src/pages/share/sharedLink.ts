import { getWechatMiniShareInfo } from '@/kernel_module/api/public'
import { readLinkQuery } from '@/kernel_module/utils/links'
import { decodeText } from '@/kernel_module/utils/util'
import type { PageOptions } from '@/phone/pages'

/** What a shared link leads to, and whom it is owed to. */
export interface SharedLink {
  route: string
  query: Record<string, unknown>
  licenseCode?: string
  handleUserId?: string
  recommendId?: string
  regType?: string
  relationId?: string
  shareId?: string
  oid?: string
  sid?: string
}

const readLink = ({ route = '', query, ...fields }: PageOptions): SharedLink => ({
  ...fields,
  route: decodeText(route),
  query: readLinkQuery(query),
})

/** A mini-program code holds no more than the id of its link. */
async function fetchLink(shareId: string): Promise<SharedLink> {
  const { handUserId, ...record } = await getWechatMiniShareInfo({ shareId })
  const link = readLink({ ...record, handleUserId: handUserId })
  const { oid, sid } = link.query as { oid?: string; sid?: string }
  return { ...link, oid, sid }
}

export const openLink = async (options: PageOptions): Promise<SharedLink> =>
  options.scene ? fetchLink(decodeText(options.scene)) : readLink(options)
