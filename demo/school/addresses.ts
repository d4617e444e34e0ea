/*
 * Gives each user a list of delivery addresses and lets callers change it. The list is built from
 * fixed streets and the districts in `areas`, with its size depending on the user's name. Adding
 * and dropping then edit that same array in place, so whatever `addressesOf` returns is shared
 * state and not a copy.
 */
import { flag, type Flag, isYes } from '../../src/kernel_module/utils/util/flag'
import { kept } from '../lib/state'
import { areas } from './areas'
import { id } from './ids'
import type { User } from './people'

/** A delivery address. */
export interface Address {
  id: string
  addressee: string
  concat: string
  province: string
  city: string
  area: string
  provinceId: string
  cityId: string
  areaId: string
  address: string
  /** The default address. */
  isTacit: Flag
}

const streets = [
  '文三路 168 号 3 幢 502 室',
  '和风公寓 A&B 座大堂，放前台就好',
  '大学路 100 号护理学院女生宿舍 6 号楼（100% 有人收）',
  '人民医院住院部 12 楼护士站',
  '江南大道 3888 号驿站？不在请放菜鸟柜',
  '老街 7 号 #2',
]

/** Users with many addresses. */
const manyPlaces = ['林知夏']
/** Users with addresses but no default one. */
const withoutDefault = ['沈泽川']

/**
 * One entry per district. A province without cities adds none, so its name never appears in a
 * built address.
 */
const places = areas.flatMap((province) =>
  province.children.flatMap((city) => city.children.map((area) => ({ province, city, area }))),
)

/**
 * Steps of 5 through the 33 places don't repeat within 23 addresses: `at` 7 gives 35 % 33 = 2, the
 * third place. Every fourth address has the user's own name and phone number.
 */
function addressAt(user: User, at: number): Address {
  const { province, city, area } = places[(at * 5) % places.length]
  return {
    id: id(`address${user.id}`, at + 1),
    addressee: [user.stuName, '林妈妈', '许念', '值班护士'][at % 4],
    concat: at % 4 ? String(13900002000 + at * 37) : user.telphone,
    province: province.areaName,
    city: city.areaName,
    area: area.areaName,
    provinceId: province.id,
    cityId: city.id,
    areaId: area.id,
    address: streets[at % streets.length],
    isTacit: flag(!at && !withoutDefault.includes(user.stuName)),
  }
}

/** The default first, then the newest. */
export const addressesOf = kept((user: User): Address[] => {
  const count = manyPlaces.includes(user.stuName) ? 23 : withoutDefault.includes(user.stuName) ? 3 : 0
  return Array.from({ length: count }, (_, at) => addressAt(user, at))
})

/**
 * Counts up separately from the list's length, so dropping an address doesn't free its id for
 * reuse.
 */
const numbers = kept((_user: User) => ({ last: 0 }))
export const newAddressId = (user: User) => id(`newAddress${user.id}`, ++numbers(user).last)

export const defaultAddressOf = (user: User) => addressesOf(user).find(({ isTacit }) => isYes(isTacit))

/** Adds an address, or replaces the one with the same id. At most one is the default. */
export function keepAddress(user: User, given: Address): void {
  const others = addressesOf(user).filter((known) => known.id !== given.id)
  if (isYes(given.isTacit)) for (const other of others) other.isTacit = flag(false)
  const known = addressesOf(user).find((one) => one.id === given.id)
  // Updates the existing object, so references to it stay valid.
  if (known) Object.assign(known, given)
  else addressesOf(user).unshift(given)
  // The sort is stable: the default moves to the front and the others keep their order, with added
  // ones before older ones.
  addressesOf(user).sort((a, b) => Number(isYes(b.isTacit)) - Number(isYes(a.isTacit)))
}

export function dropAddress(user: User, addressId: string): void {
  const all = addressesOf(user)
  const at = all.findIndex((one) => one.id === addressId)
  if (at >= 0) all.splice(at, 1)
}
