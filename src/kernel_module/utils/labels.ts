import { getStored, setStorage, type Stored } from '@/phone/storage'
import { getAction } from '../api/api'
import { askLabels } from '../api/dictionary'
import { globel } from '../api/globel'
import { log } from '../tools/log'
import { dedupe } from '../tools/dedupe'

type Kept = 'storage_city' | 'storage_experYear' | 'storage_education'

/** Dictionaries that the careers pages and posters read from the phone's storage, and how to load them. */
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

/** Returns the stored dictionary, or loads and stores it. Rejects if that fails; the next call tries again. */
export const askedDictionary = dedupe(read, (key) => key) as typeof read

/** The same for labels that a page can do without: resolves to `null` if they can't be loaded. */
export const keptDictionary = <Key extends Kept>(key: Key) =>
  askedDictionary(key).catch((error: unknown) => {
    log.warn(`no dictionary ${key}`, error)
    return null
  })
