import { getStored, setStorage, type Stored } from '@/phone/storage'
import { getAction } from '../api/api'
import { askLabels } from '../api/dictionary'
import { globel } from '../api/globel'
import { log } from '../tools/log'
import { together } from '../tools/together'

type Kept = 'storage_city' | 'storage_experYear' | 'storage_education'

/** What pages and posters of the careers service read from the phone, and where it comes from. */
const sources: { [Key in Kept]: () => Promise<Stored[Key] | null> } = {
  storage_city: () => getAction(globel.getCitys, {}, { isSilent: true }),
  storage_experYear: () => askLabels('experYear'),
  storage_education: () => askLabels('education'),
}

const EMPTY: Pick<Stored, Kept> = {
  storage_city: [],
  storage_experYear: {},
  storage_education: {},
}

const isFilled = (value: object) => Object.keys(value).length > 0

async function read<Key extends Kept>(key: Key): Promise<Stored[Key] | null> {
  const known = getStored(key, EMPTY[key] as Stored[Key])
  if (isFilled(known)) return known
  const answer = await sources[key]()
  if (answer && isFilled(answer)) setStorage(key, answer)
  return answer
}

/** The phone's copy, which the platform fills where there is none. Rejects without an answer, and the next one asks again. */
export const askedDictionary = together(read, (key) => key) as typeof read

/** The same, for labels that a page can do without. */
export const keptDictionary = <Key extends Kept>(key: Key) =>
  askedDictionary(key).catch((error: unknown) => {
    log.warn(`no dictionary ${key}`, error)
    return null
  })
