/** Helpers for the modules of the start page. */
import { getAction } from '@/kernel_module/api/api'
import type { Path } from '@/kernel_module/api/path'
import type { HomeModuleRecord } from '@/kernel_module/api/paths'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { contentPath } from './moduleContents'

export const getModuleItems = <T>(item: HomeModuleRecord) => getAction((contentPath(item) ?? '') as Path<T>)

/** Restarts the home page on the careers tab, with the section of this type. */
export const openCareers = (type: string) =>
  $mRouter.reLaunch({
    route: $mRoutesConfig.JOB_INDEX,
    query: { type },
  })
