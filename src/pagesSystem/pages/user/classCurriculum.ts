import { getStored, setStorage, type Stored } from '@/phone/storage'

/** The choices made so far while the learner activates a course code in three steps. */
type ClassCurriculum = Stored['classCurriculum']

const KEY = 'classCurriculum'

export const readCurriculum = (): ClassCurriculum => getStored(KEY, {})

export const addToCurriculum = (chosen: ClassCurriculum) =>
  setStorage(KEY, { ...readCurriculum(), ...chosen })
