import type { HelpRecord } from '@/kernel_module/api/paths'
import { isYes } from '@/kernel_module/utils/util'
import type { HelpTexts } from './helpTexts'

/** A button of the help page. Without `does`, it only shows a state. */
export interface HelpStep {
  text: string
  does?: 'invite' | 'help' | 'refund'
  /** the button's name in analytics */
  name?: string
  /** a secondary button, next to a more important one */
  isSecond?: boolean
}

const RUNNING = '1'
const REACHED = '2'

const REFUNDS: Record<string, HelpStep[]> = {
  3: [{ text: '已返还' }],
  4: [{ text: '申请返还', does: 'refund' }],
}

/** The buttons for the learner who is being helped. */
function ownSteps({ activateStatus, returnStatus }: HelpRecord, texts: HelpTexts): HelpStep[] {
  const state = String(activateStatus)
  if (state === REACHED)
    return texts.paysBack ? (REFUNDS[String(returnStatus)] ?? []) : [{ text: texts.complete }]
  if (['0', RUNNING].includes(state)) return [{ text: texts.invite, does: 'invite', name: texts.inviteName }]
  return state === '3' ? [{ text: texts.invite }] : []
}

function friendSteps({ activateStatus, helperStatus }: HelpRecord, texts: HelpTexts): HelpStep[] {
  const state = String(activateStatus)
  if (state === REACHED) return [{ text: texts.complete }]
  if (state !== RUNNING) return []
  const invite: HelpStep = { text: texts.inviteOthers, does: 'invite', isSecond: true }
  if (isYes(helperStatus)) return [invite, { text: texts.hasHelped }]
  return [invite, { text: texts.help, does: 'help' }]
}

export function helpSteps(record: HelpRecord, texts: HelpTexts): HelpStep[] {
  return isYes(record.headStatus) ? ownSteps(record, texts) : friendSteps(record, texts)
}
