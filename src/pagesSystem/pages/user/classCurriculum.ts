import { getStored, setStorage, type Stored } from '@/phone/storage'

/** A course code on its way through the three steps, each of which adds what was chosen there. */
type ClassCurriculum = Stored['classCurriculum']

const KEY = 'classCurriculum'

export const readCurriculum = (): ClassCurriculum => getStored(KEY, {})

export const addToCurriculum = (chosen: ClassCurriculum) =>
  setStorage(KEY, { ...readCurriculum(), ...chosen })
