import { getAction } from '../api/api'
import { globel } from '../api/globel'
import type { AddressRecord } from '../api/paths'
import type { HandedAddress } from '../common/pageOptions'
import { pack } from './util'

const PAGE = 100

export async function getAddresses(): Promise<AddressRecord[]> {
  const all: AddressRecord[] = []
  for (let current = 1; ; current++) {
    const page = await getAction(globel.getStuAddressByPage, { current, size: PAGE })
    const records = page?.records ?? []
    all.push(...records)
    if (records.length < PAGE) return all
  }
}

/** Loads the address again: it may have been changed or deleted since it was chosen. */
export const findAddress = async (addressId: string) =>
  (await getAddresses()).find(({ id }) => id === addressId)

/** Tells whether a deletion was processed although its response was lost. */
export const isRemoved = (addressId: string) => ({
  isProcessed: async () => !(await findAddress(addressId)),
})

/** The address in one line. */
export const addressLine = ({ province, city, area, address }: Partial<AddressRecord>) =>
  [province, city, area, address].map((part) => part ?? '').join('')

/** The query parameters with which the address list returns a choice to the page below. */
export const handedAddress = (record: AddressRecord) => ({
  addressId: record.id,
  address: pack(addressLine(record)),
  newAddress: pack(record),
})

/**
 * The returned function tells at each load whether the learner has just chosen another address in the address list.
 * That one can show at once. After a rebuild of the page, the choice in its query may be another learner's, so look it
 * up first.
 */
export function useNewChoice(options: HandedAddress): () => boolean {
  let last = options.newAddress
  return function hasNewChoice() {
    const isNew = options.newAddress !== last
    last = options.newAddress
    return isNew
  }
}
