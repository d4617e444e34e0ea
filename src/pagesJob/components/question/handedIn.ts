import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { StudentTest } from '@/kernel_module/api/paths'
import { isNo, isYes } from '@/kernel_module/utils/util'

/** The backend has several codes for finished tests. */
export const isTaken = (test?: StudentTest | null) => test?.state !== undefined && !isNo(test.state)

/** The test for a job can be taken only once. */
export const isTestOver = async (stationId: string) =>
  isTaken(await getAction(withId(globel.getStudentTest, stationId)))

/** The interview's step has been answered. */
export async function isStepOver(stationId: string, stepId?: string): Promise<boolean> {
  const steps = await getAction(withId(globel.getFlows, stationId))
  return isYes(steps?.find((step) => step.stuTestFlowDetailId === stepId)?.isFinish)
}
