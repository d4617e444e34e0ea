import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ResumeRecord } from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'

/**
 * The learner's résumé, and the id of its basic record. Two editors change that record and must not create a second
 * one.
 */
export function useOwnResume() {
  let answer: Promise<ResumeRecord | null>
  const ask = () => (answer = getAction(globel.preview))
  const resume = usePageContent(ask, { empty: {} })

  /** The résumé on the screen may be outdated, so wait for the latest response, and retry if it failed. */
  async function basicId(): Promise<string> {
    const record = await answer.catch(ask)
    return record?.baseInfoVo?.id ?? ''
  }

  return { resume, basicId }
}
