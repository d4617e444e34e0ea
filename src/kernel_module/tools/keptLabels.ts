import type { Labels } from '../api/paths'
import { getStored, setStorage } from '@/phone/storage'
import { currentUser } from './calls/session'
import { dedupe } from './dedupe'

/**
 * Caches dictionaries by type in the phone's storage. Simultaneous requests share one response. Labels differ by
 * organisation, so those that arrive after a switch aren't stored.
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
    fetch: dedupe(fetch, (type) => `${currentUser().ocode}/${type}`),
  }
}
