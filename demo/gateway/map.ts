import { gateway, raw } from '../lib/gateway'

/** The map service. It only knows the school's town. */
const TOWN = { lat: 30.2741, lng: 120.1551 }

const refused = { status: 347, message: '查询无结果' }

/** Gives each address its own place in town, always the same. */
function locate(address: string) {
  if (!/[市区县路街]/.test(address)) return refused
  const sum = [...address].reduce((total, sign) => (total * 31 + sign.codePointAt(0)!) % 10_007, 7)
  const location = { lat: TOWN.lat + (sum % 100) / 2000, lng: TOWN.lng + Math.floor(sum / 100) / 2000 }
  return { status: 0, result: { title: address.replace(/^.*?[市区县]/, ''), location } }
}

const here = {
  status: 0,
  result: { address: '云桐市临溪区书院路 18 号', address_component: { city: '云桐市' } },
}

export default gateway({
  '/ws/geocoder/v1': ({ query }) => raw(query.address ? locate(query.address) : here),
})
