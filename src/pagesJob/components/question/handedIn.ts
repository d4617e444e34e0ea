import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import { isYes } from '@/kernel_module/utils/util'

/** The test for a job is taken once. */
export const isTestOver = async (stationId: string) =>
  isYes((await getAction(withId(globel.getStudentTest, stationId)))?.state)

/** What an interview asks for has been answered. */
export async function isStepOver(stationId: string, stepId?: string): Promise<boolean> {
  const steps = await getAction(withId(globel.getFlows, stationId))
  return isYes(steps?.find((step) => step.stuTestFlowDetailId === stepId)?.isFinish)
}
