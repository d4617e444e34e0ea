/*
 * Answers requests about a user's addresses: it lists them, finds the default one, and adds,
 * changes or deletes one. Adding and changing both turn the request's body into a complete address
 * and hand it to the same function for keeping.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import {
  type Address,
  addressesOf,
  defaultAddressOf,
  dropAddress,
  keepAddress,
  newAddressId,
} from '../school/addresses'

/**
 * The body's id only counts if the user already has such an address. Otherwise the address gets a
 * new id.
 */
const given = ({ body, user }: Call): Address => {
  const { province, city, area, provinceId, cityId, areaId, addressee, concat, address } = body
  const known = addressesOf(user).find((one) => one.id === body.id)
  return {
    id: known?.id ?? newAddressId(user),
    addressee,
    concat,
    province,
    city: city ?? '',
    area: area ?? '',
    // If the region hasn't changed, the app only sends its names.
    provinceId: provinceId ?? known?.provinceId ?? '',
    cityId: cityId ?? known?.cityId ?? '',
    areaId: areaId ?? known?.areaId ?? '',
    address,
    isTacit: flag(body.isTacit === '1'),
  }
}

export default gateway({
  getStuAddressByPage: ({ user, query }) => paged(addressesOf(user), query),
  getTacitStuAddress: ({ user }) => defaultAddressOf(user),
  addStuAddress: (call) => {
    keepAddress(call.user, given(call))
    return null
  },
  updateStuAddress: (call) => {
    // Without this check, an unknown id would get a new one in given, and the address would be
    // kept under that.
    if (!addressesOf(call.user).some((one) => one.id === call.body.id)) return call.fail(0, '地址不存在')
    keepAddress(call.user, given(call))
    return null
  },
  delStuAddress: ({ user, query }) => {
    dropAddress(user, query.id)
    return null
  },
})
