import type { CanvasData, TemplateType } from '@/kernel_module/utils/share/posterTypes'
import { copyWriting, position } from './templates/job'
import { withCapsule, withSchool, withSharer } from './templates/marketing'
import type { DrawTemplate } from './templates/template'
import { timetable } from './templates/timetable'

interface Template {
  draw: DrawTemplate
  /** the user can ask for another background */
  canRefresh?: (record: CanvasData) => boolean
  /** px: if the window isn't this much higher than the poster, the buttons move above it to stay visible */
  footRoom: number
}

const hasOthers = ({ size }: CanvasData) => Number(size) !== 1

const general = { canRefresh: hasOthers, footRoom: 280 }
const fixed = { footRoom: 280 }
const forJobs = { canRefresh: () => true, footRoom: 200 }

export const templates: Record<TemplateType, Template> = {
  templateOne: { draw: withCapsule([0.7, 75]), ...general },
  templateTwo: { draw: withSharer, ...general },
  templateThree: { draw: withSchool, ...general },
  estimateOne: { draw: withCapsule([0.72, 70]), ...fixed },
  estimateTwo: { draw: withSharer, ...fixed },
  estimateThree: { draw: withSchool, ...fixed },
  doubleTweleve: { draw: withCapsule([0.72, 70]), ...general },
  copyWriting: { draw: copyWriting, ...forJobs },
  position: { draw: position, ...forJobs },
  templateTable: { draw: timetable, footRoom: Infinity },
}
