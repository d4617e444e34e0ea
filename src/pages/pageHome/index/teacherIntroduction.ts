import { textReady } from '@/components/module-frame/heights'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { HomeModuleRecord } from '@/kernel_module/api/paths'

/** What is said of the module's teacher, once it can be shown at its whole height. */
export async function getTeacherIntroduction({ id }: HomeModuleRecord) {
  const record = await getAction(globel.getTeacherIntro, { itemId: id })
  await textReady(record?.intro)
  return record
}
