import type { CanvasData, TemplateType } from '@/kernel_module/store/modules/shareModul'
import { copyWriting, position } from './templates/job'
import { withCapsule, withSchool, withSharer } from './templates/marketing'
import type { DrawTemplate } from './templates/template'
import { timetable } from './templates/timetable'

interface Template {
  draw: DrawTemplate
  /** another ground can be asked for */
  canRefresh?: (record: CanvasData) => boolean
  /** where its buttons stand above it */
  isFootFirst?: (posterHeight: number, windowHeight: number) => boolean
}

const hasOthers = ({ size }: CanvasData) => Number(size) !== 1

/** A poster that fills the window would push its buttons out of it. */
const whenShort = (posterHeight: number, windowHeight: number) => windowHeight < posterHeight + 280

const general = { canRefresh: hasOthers, isFootFirst: whenShort }
const fixed = { isFootFirst: whenShort }

export const templates: Record<TemplateType, Template> = {
  templateOne: { draw: withCapsule([0.7, 75]), ...general },
  templateTwo: { draw: withSharer, ...general },
  templateThree: { draw: withSchool, ...general },
  estimateOne: { draw: withCapsule([0.72, 70]), ...fixed },
  estimateTwo: { draw: withSharer, ...fixed },
  estimateThree: { draw: withSchool, ...fixed },
  doubleTweleve: { draw: withCapsule([0.72, 70]), ...general },
  copyWriting: { draw: copyWriting, canRefresh: () => true },
  position: { draw: position, canRefresh: () => true },
  templateTable: { draw: timetable, isFootFirst: () => true },
}
