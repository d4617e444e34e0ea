import { shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { useLatest } from '@/kernel_module/tools/latest'
import { addressLine } from '@/kernel_module/utils/delivery'
import { decodeText } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'

const PAGE = 50

/** Whether the learner still has the address: they may have deleted it after choosing it. */
async function isKept(addressId: string): Promise<boolean> {
  for (let current = 1; ; current++) {
    const page = await getAction(globel.getStuAddressByPage, { current, size: PAGE })
    const records = page?.records ?? []
    if (records.some(({ id }) => id === addressId)) return true
    if (records.length < PAGE) return false
  }
}

/** Where the order is sent: what the address list has handed back, else the learner's default. */
export function useOrderAddress() {
  const options = usePageOptions()
  const begin = useLatest()
  const address = shallowRef<{ id: string; text: string }>()

  async function load() {
    const isLatest = begin()
    const { addressId: id, address: text = '' } = options
    if (id) {
      address.value = { id, text: decodeText(text) }
      if (!(await isKept(id)) && isLatest()) address.value = undefined
      return
    }
    const record = await getAction(globel.getTacitStuAddress)
    if (isLatest()) address.value = record?.id ? { id: record.id, text: addressLine(record) } : undefined
  }
  return { address, load }
}
