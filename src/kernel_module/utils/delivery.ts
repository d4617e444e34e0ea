import { getAction } from '../api/api'
import { globel } from '../api/globel'
import type { AddressRecord } from '../api/paths'
import type { HandedAddress } from '../common/pageOptions'
import { pack } from './util'

const PAGE = 100

/** All addresses of the learner. */
export async function getAddresses(): Promise<AddressRecord[]> {
  const all: AddressRecord[] = []
  for (let current = 1; ; current++) {
    const page = await getAction(globel.getStuAddressByPage, { current, size: PAGE })
    const records = page?.records ?? []
    all.push(...records)
    if (records.length < PAGE) return all
  }
}

/** As it is now: it may have been changed or deleted after it was chosen. */
export const findAddress = async (addressId: string) =>
  (await getAddresses()).find(({ id }) => id === addressId)

/** For a removal whose answer was lost. */
export const isRemoved = (addressId: string) => ({
  isProcessed: async () => !(await findAddress(addressId)),
})

/** An address as one reads it. */
export const addressLine = ({ province, city, area, address }: Partial<AddressRecord>) =>
  [province, city, area, address].map((part) => part ?? '').join('')

/** What the address list hands to the page below. Free text and records go encoded, as in every query. */
export const handedAddress = (record: AddressRecord) => ({
  addressId: record.id,
  address: pack(addressLine(record)),
  newAddress: pack(record),
})

/**
 * Tells at each load whether the address list has handed back another choice since: that one is seen at once. A choice from
 * before the page was made anew may be another learner's: it is found first.
 */
export function useNewChoice(options: HandedAddress): () => boolean {
  let last = options.newAddress
  return function hasNewChoice() {
    const isNew = options.newAddress !== last
    last = options.newAddress
    return isNew
  }
}
