import { createGeocoder, getPosition, openPlace, type Place, type Position } from '@/phone/place'
import { config } from '../common/config'
import { Failure } from '../tools/failure'
import { log } from '../tools/log'
import { lookUp } from '../tools/pages/lookUp'

const map = () => createGeocoder(config.QQMAPKEY, config.mapService || undefined)

/** Replaces an error with a `Failure` that has a text for the user. */
function orElse(text: string) {
  return (error: unknown): never => {
    log.warn(text, error)
    throw new Failure('refused', text)
  }
}

/** Finds an address on the map. The result's `address` is the map's own name for the place. */
export async function queryAddress(address: string): Promise<Place> {
  const { title, ...position } = await map().locate(address).catch(orElse('地址查询经纬度失败!'))
  return { ...position, name: address, address: title }
}

export const goAddress = (place: Place): Promise<void> => openPlace(place)

/** Shows an address on the map, if the map knows it. */
export async function gotoAddress(address: string): Promise<void> {
  const place = await lookUp(queryAddress(address))
  if (place) await goAddress(place)
}

async function describePosition() {
  const position = await getPosition().catch(orElse('获取当前定位失败'))
  const { address, city } = await map().describe(position).catch(orElse('经纬度获取名称失败'))
  return { ...position, address, city }
}

export async function getLocalAddress(): Promise<Position & { address: string }> {
  const { city: _, ...place } = await describePosition()
  return place
}

/** Resolves to undefined if the map service doesn't know the city. */
export const getLocalCity = async (): Promise<string | undefined> => (await describePosition()).city
