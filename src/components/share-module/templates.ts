import type { CanvasData, TemplateType } from '@/kernel_module/utils/share/posterTypes'
import { copyWriting, position } from './templates/job'
import { withCapsule, withSchool, withSharer } from './templates/marketing'
import type { DrawTemplate } from './templates/template'
import { timetable } from './templates/timetable'

interface Template {
  draw: DrawTemplate
  /** another ground can be asked for */
  canRefresh?: (record: CanvasData) => boolean
  /** px: where the window is not so much higher than the poster, the buttons stand above it, in sight */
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
