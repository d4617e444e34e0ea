import type { AddressRecord } from '../api/paths'
import { pack } from './util'

/** An address as one reads it. */
export const addressLine = ({ province, city, area, address }: Partial<AddressRecord>) =>
  [province, city, area, address].map((part) => part ?? '').join('')

/** What the address list hands to the page below. Free text and records go encoded, as in every query. */
export const handedAddress = (record: AddressRecord) => ({
  addressId: record.id,
  address: pack(addressLine(record)),
  newAddress: pack(record),
})
