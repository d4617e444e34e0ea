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

async function fill(key: Key): Promise<unknown> {
  const known = getStorage<object>(key)
  if (isFilled(known)) return known
  try {
    const answer = await getAction(sources[key], {}, { isSilent: true })
    if (isFilled(answer)) setStorage(key, answer)
    return answer ?? undefined
  } catch (error) {
    log.warn(`no dictionary ${key}`, error)
    return undefined
  }
}

/** The phone's copy, which the platform fills where there is none. Without an answer there is nothing, and the next one asks again. */
export const keptDictionary = together(fill, (key) => key) as <Asked extends Key>(
  key: Asked,
) => Promise<AnswerOf<Sources[Asked]> | undefined>
