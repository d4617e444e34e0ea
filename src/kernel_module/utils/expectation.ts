import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { whileAwaited } from '../tools/latest'
import { $goto } from '../tools/page'

/** The page of what work the learner looks for: with what is known of it, where they have said so before. */
export async function openExpectation(): Promise<void> {
  const isWanted = whileAwaited()
  const isKnown = await getAction(globel.isNewExpectation).catch(() => undefined)
  if (isKnown !== undefined && isWanted()) $goto('EXPECT', isKnown === true ? { isUpdate: true } : {})
}
