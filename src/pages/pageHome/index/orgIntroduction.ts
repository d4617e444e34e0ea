import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { HomeModuleRecord } from '@/kernel_module/api/paths'

/** The school's description for a module, with its first video. */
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
