import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ResumeRecord } from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'

/** The learner's résumé. */
export function useOwnResume() {
  let answer: Promise<ResumeRecord | null>
  const ask = () => (answer = getAction(globel.preview))
  const resume = usePageContent(ask, { empty: {} })

  /** The résumé on the screen may be outdated, so wait for the latest response, and retry if it failed. */
  const latest = async () => (await answer.catch(ask)) ?? {}

  return { resume, latest }
}
