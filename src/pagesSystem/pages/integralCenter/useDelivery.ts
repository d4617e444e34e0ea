import { shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { AddressRecord } from '@/kernel_module/api/paths'
import { useLatest } from '@/kernel_module/tools/latest'
import { $goto } from '@/kernel_module/tools/page'
import { unpackRecord } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'

/** Where a good is sent: what the address list has handed back, else the learner's default, else any of theirs. */
export function useDelivery(isShipped: boolean) {
  const options = usePageOptions()
  const begin = useLatest()
  const address = shallowRef<AddressRecord>()
  let wasAsked = false

  const choose = () => $goto('SHOPADDRESS', { isSkip: 1, id: address.value?.id })

  async function load() {
    const isLatest = begin()
    address.value = unpackRecord<AddressRecord>(options.newAddress)
    if (address.value) return
    const known = await getAction(globel.getStuAddressByPage, { current: 1, size: 100 })
    if (!isLatest()) return
    const records = known?.records ?? []
    address.value = records.find(({ isTacit }) => String(isTacit) === '1') ?? records[0]
    // Whoever turns back there without an address must be able to leave this page, too.
    if (address.value || !isShipped || wasAsked) return
    wasAsked = true
    choose()
  }
  return { address, load, choose }
}
