import type { Labels } from '../api/paths'
import { getStored, setStorage } from '@/phone/storage'
import { currentUser } from './calls/session'
import { together } from './together'

/**
 * Dictionaries by their type, kept on the phone under a key of the reader's own. Whoever asks while one is on its way
 * shares the answer. Each organisation has labels of its own: those of the last one are not kept.
 */
export function keptLabels(key: 'dict' | 'dictMap', ask: (type: string) => Promise<Labels>) {
  const all = () => getStored(key, {})

  async function fetch(type: string): Promise<Labels> {
    const { ocode } = currentUser()
    const labels = await ask(type)
    if (ocode === currentUser().ocode) setStorage(key, { ...all(), [type]: labels })
    return labels
  }

  return {
    known: (type: string): Labels | undefined => all()[type],
    fetch: together(fetch, (type) => `${currentUser().ocode}/${type}`),
  }
}
