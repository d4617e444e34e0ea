import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { $goto } from '../tools/pages/page'
import { lookUp } from '../tools/pages/lookUp'
import { isYes } from './util'

/** The form changes what the learner looks for, or asks for it the first time: it has to be told which. */
export async function openExpectation(): Promise<void> {
  const isKnown = await lookUp(getAction(globel.isNewExpectation))
  if (isKnown !== undefined) $goto('EXPECT', isYes(isKnown) ? { isUpdate: true } : {})
}
