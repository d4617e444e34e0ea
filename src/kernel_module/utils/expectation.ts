import { $goto } from '@/kernel_module/common/router'
import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { $store } from '../store'
import { lookUp } from '../tools/pages/lookUp'
import { isYes } from './util'

/** Visitors sign in on the way to the form, so only ask the gateway about learners. */
export async function openExpectation(): Promise<void> {
  if (!$store.user.hasLogin) return $goto('EXPECT')
  const isKnown = await lookUp(getAction(globel.isNewExpectation))
  if (isKnown !== undefined) $goto('EXPECT', isYes(isKnown) ? { isUpdate: true } : {})
}
