import type { CodeSuitGroup, PlanClass } from '@/kernel_module/store/types'
import { getStored, setStorage } from '@/phone/storage'

/** A course code on its way through the three steps, each of which adds what was chosen there. */
interface ClassCurriculum {
  planclassesCode?: string
  /** the packages that the code offers */
  data?: CodeSuitGroup[]
  courseType?: string
  courseTypeName?: string
  suitId?: string
  selectClass?: { list?: PlanClass[] }
  planclassesId?: string
  planclassesName?: string
}

const KEY = 'classCurriculum'

export const readCurriculum = (): ClassCurriculum => getStored<ClassCurriculum>(KEY, {})

export const addToCurriculum = (chosen: ClassCurriculum): void =>
  setStorage(KEY, { ...readCurriculum(), ...chosen })
