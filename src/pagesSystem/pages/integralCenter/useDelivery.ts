import { shallowRef } from 'vue'
import type { AddressRecord } from '@/kernel_module/api/paths'
import { $goto } from '@/kernel_module/common/router'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { getAddresses, useNewChoice } from '@/kernel_module/utils/delivery'
import { isYes, unpack } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'

/** The item's delivery address: the one chosen in the address list, else the learner's default, else any. */
export function useDelivery(isShipped: boolean) {
  const options = usePageOptions('ORDERCONFIRMATION')
  const hasNewChoice = useNewChoice(options)
  const begin = useLatest()
  /** null: there is none; undefined: not loaded yet */
  const address = shallowRef<AddressRecord | null>()
  let wasAsked = false

  const choose = () => $goto('SHOPADDRESS', { isSkip: 1, id: address.value?.id })

  async function find(picked?: AddressRecord): Promise<AddressRecord | undefined> {
    const records = await getAddresses()
    // The learner may have edited or deleted the address since choosing it.
    return (
      records.find(({ id }) => id === picked?.id) ??
      records.find(({ isTacit }) => isYes(isTacit)) ??
      records[0]
    )
  }

  async function load() {
    const isLatest = begin()
    const picked = unpack(options.newAddress)
    if (hasNewChoice() && picked) address.value = picked
    const found = await find(picked)
    if (!isLatest()) return
    address.value = found ?? null
    // Ask only once, so that a learner who comes back without an address can also leave this page.
    if (found || !isShipped || wasAsked) return
    wasAsked = true
    choose()
  }
  return { address, load, choose }
}
