import { shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { addressLine, findAddress, getAddresses, useNewChoice } from '@/kernel_module/utils/delivery'
import { unpackText } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'

/** The order's address: the one chosen in the address list, or the learner's default, or one added for this order. */
export function useOrderAddress(isShipped: boolean) {
  const options = usePageOptions('CONFIRMORDER')
  const hasNewChoice = useNewChoice(options)
  const begin = useLatest()
  const address = shallowRef<{ id: string; text: string }>()
  /** Ids of the addresses that the learner had when the order was looking for one. */
  let earlier: string[] | undefined

  /** A learner who adds an address when asked may return without choosing it. */
  async function findAdded() {
    const all = await getAddresses()
    earlier ??= all.map(({ id }) => id)
    return all.find(({ id }) => !earlier?.includes(id))
  }

  async function load() {
    const isLatest = begin()
    const { addressId: id, address: text = '' } = options
    if (hasNewChoice() && id) address.value = { id, text: unpackText(text) }
    let record = await (id ? findAddress(id) : getAction(globel.getTacitStuAddress))
    if (isShipped && !record?.id) record = await findAdded()
    if (isLatest()) address.value = record?.id ? { id: record.id, text: addressLine(record) } : undefined
  }
  return { address, load }
}
