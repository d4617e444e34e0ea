import { shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { AddressRecord } from '@/kernel_module/api/paths'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { addressLine } from '@/kernel_module/utils/delivery'
import { unpackText } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'

const PAGE = 50

/** As it is now: the learner may have changed or deleted it after choosing it. */
async function findAddress(addressId: string): Promise<AddressRecord | undefined> {
  for (let current = 1; ; current++) {
    const page = await getAction(globel.getStuAddressByPage, { current, size: PAGE })
    const records = page?.records ?? []
    const found = records.find(({ id }) => id === addressId)
    if (found || records.length < PAGE) return found
  }
}

/** Where the order is sent: what the address list has handed back, else the learner's default. */
export function useOrderAddress() {
  const options = usePageOptions('CONFIRMORDER')
  const begin = useLatest()
  const address = shallowRef<{ id: string; text: string }>()

  async function load() {
    const isLatest = begin()
    const { addressId: id, address: text = '' } = options
    if (id) address.value = { id, text: unpackText(text) }
    const record = await (id ? findAddress(id) : getAction(globel.getTacitStuAddress))
    if (isLatest()) address.value = record?.id ? { id: record.id, text: addressLine(record) } : undefined
  }
  return { address, load }
}
