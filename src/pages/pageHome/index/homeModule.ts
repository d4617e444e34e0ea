/** Where the modules of the start page have their content from, and the way out of them. */
import { getAction } from '@/kernel_module/api/api'
import type { Path } from '@/kernel_module/api/path'
import type { HomeModuleRecord } from '@/kernel_module/api/paths'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { contentPath } from './moduleContents'

/** What the organisation has put into a module. */
export const getModuleItems = <T>(item: HomeModuleRecord) => getAction((contentPath(item) ?? '') as Path<T>)

/** Starts the home page anew on its careers tab, at the module of this type. */
export const openCareers = (type: string) =>
  $mRouter.reLaunch({
    route: $mRoutesConfig.JOB_INDEX,
    query: { type },
  })
