import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import { isYes } from '@/kernel_module/utils/util'

/** The test for a job can be taken only once. */
export const isTestOver = async (stationId: string) =>
  isYes((await getAction(withId(globel.getStudentTest, stationId)))?.state)

/** The interview's step has been answered. */
export async function isStepOver(stationId: string, stepId?: string): Promise<boolean> {
  const steps = await getAction(withId(globel.getFlows, stationId))
  return isYes(steps?.find((step) => step.stuTestFlowDetailId === stepId)?.isFinish)
}
