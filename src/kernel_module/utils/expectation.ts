import { getAction, lookUp } from '../api/api'
import { globel } from '../api/globel'
import { whileAwaited } from '../tools/pages/latest'
import { $goto } from '../tools/pages/page'
import { isYes } from './util'

/** The form changes what the learner looks for, or asks for it the first time: it has to be told which. */
export async function openExpectation(): Promise<void> {
  const isWanted = whileAwaited()
  const isKnown = await lookUp(getAction(globel.isNewExpectation)).catch(() => undefined)
  if (isKnown !== undefined && isWanted()) $goto('EXPECT', isYes(isKnown) ? { isUpdate: true } : {})
}
