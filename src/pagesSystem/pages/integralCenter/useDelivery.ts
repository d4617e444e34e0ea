import { shallowRef } from 'vue'
import type { AddressRecord } from '@/kernel_module/api/paths'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { $goto } from '@/kernel_module/tools/pages/page'
import { getAddresses, useNewChoice } from '@/kernel_module/utils/delivery'
import { isYes, unpack } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'

/** Where a good is sent: what the address list has handed back, else the learner's default, else any of theirs. */
export function useDelivery(isShipped: boolean) {
  const options = usePageOptions('ORDERCONFIRMATION')
  const hasNewChoice = useNewChoice(options)
  const begin = useLatest()
  /** null: there is none; nothing: that is not known yet */
  const address = shallowRef<AddressRecord | null>()
  let wasAsked = false

  const choose = () => $goto('SHOPADDRESS', { isSkip: 1, id: address.value?.id })

  async function find(picked?: AddressRecord): Promise<AddressRecord | undefined> {
    const records = await getAddresses()
    // An address may have been corrected or deleted since it was picked.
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
    // Whoever turns back there without an address must be able to leave this page, too.
    if (found || !isShipped || wasAsked) return
    wasAsked = true
    choose()
  }
  return { address, load, choose }
}
