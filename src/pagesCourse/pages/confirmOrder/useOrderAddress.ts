import { shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { addressLine, findAddress, useNewChoice } from '@/kernel_module/utils/delivery'
import { unpackText } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'

/** The order's address: the one chosen in the address list, or the learner's default. */
export function useOrderAddress() {
  const options = usePageOptions('CONFIRMORDER')
  const hasNewChoice = useNewChoice(options)
  const begin = useLatest()
  const address = shallowRef<{ id: string; text: string }>()

  async function load() {
    const isLatest = begin()
    const { addressId: id, address: text = '' } = options
    if (hasNewChoice() && id) address.value = { id, text: unpackText(text) }
    const record = await (id ? findAddress(id) : getAction(globel.getTacitStuAddress))
    if (isLatest()) address.value = record?.id ? { id: record.id, text: addressLine(record) } : undefined
  }
  return { address, load }
}
