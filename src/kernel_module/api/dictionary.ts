import { getAction } from './api'
import { globel } from './globel'
import { withId } from './path'
import type { Labels } from './paths'

/** One of the gateway's dictionaries: labels by code. */
export const askLabels = async (type: string): Promise<Labels> =>
  (await getAction(withId(globel.getDict, type), {}, { isSilent: true })) ?? {}
