import { getStorage, setStorage } from '@/phone/storage'
import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { withId, type AnswerOf } from '../api/path'
import { log } from '../tools/log'
import { together } from '../tools/together'

/** What pages and posters of the careers service read from the phone, and where it comes from. */
const sources = {
  storage_city: globel.getCitys,
  storage_experYear: withId(globel.getDict, 'experYear'),
  storage_education: withId(globel.getDict, 'education'),
}
type Sources = typeof sources
type Key = keyof Sources

const isFilled = (value: unknown) => !!value && Object.keys(value).length > 0

async function read(key: Key): Promise<unknown> {
  const known = getStorage<object>(key)
  if (isFilled(known)) return known
  const answer = await getAction(sources[key], {}, { isSilent: true })
  if (isFilled(answer)) setStorage(key, answer)
  return answer
}

/** The phone's copy, which the platform fills where there is none. Rejects without an answer, and the next one asks again. */
export const askedDictionary = together(read, (key) => key) as <Asked extends Key>(
  key: Asked,
) => Promise<AnswerOf<Sources[Asked]> | null>

/** The same, for labels that a page can do without. */
export const keptDictionary = <Asked extends Key>(key: Asked) =>
  askedDictionary(key).catch((error: unknown) => {
    log.warn(`no dictionary ${key}`, error)
    return null
  })
