import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { HomeModuleRecord } from '@/kernel_module/api/paths'

/** What the organisation says of itself in a module, with the one film that it can name. */
export async function getIntroduction({ id }: HomeModuleRecord) {
  const record = await getAction(globel.getOrgNameAndLabel, { itemId: id })
  return (
    record && {
      ...record,
      orgInfoText: record.orgInfoText || '',
      videoUrl: record.videoLink?.find(({ url }) => url)?.url,
    }
  )
}
