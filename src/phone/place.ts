import { isNative } from './device'
import { openSheet } from './sheets/openSheet'

export interface Position {
  latitude: number
  longitude: number
}

export interface Place extends Position {
  name: string
  address: string
}

export interface Geocoder {
  /** where an address is, with the map's own name of the place */
  locate: (address: string) => Promise<Position & { title: string }>
  /** the address of a position, and its city where the map knows one */
  describe: (position: Position) => Promise<{ address: string; city?: string }>
}

const POSITION_TIME = 15_000
const MAP_TIME = 10_000
const MAP_SERVICE = 'https://apis.map.qq.com'
const OPEN_MAP = '打开地图'

/** A question to the user or to a satellite may stay without any answer. */
function within<T>(time: number, answer: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('No answer in time.')), time)
    answer.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}

/** The phone's position in WGS 84. Rejects when the user or the phone refuses it, or after 15 seconds. */
export async function getPosition(): Promise<Position> {
  const { Geolocation } = await import('@capacitor/geolocation')
  const asked = Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: POSITION_TIME })
  const { latitude, longitude } = (await within(POSITION_TIME, asked)).coords
  return { latitude, longitude }
}

/** Whether the place is kept from the app: by its user, or on this phone from all apps. */
export async function isPlaceClosed(): Promise<boolean> {
  const { Geolocation } = await import('@capacitor/geolocation')
  return Geolocation.checkPermissions().then(
    ({ location, coarseLocation }) => location === 'denied' && coarseLocation === 'denied',
    // A phone rejects where positioning is switched off, a browser where it knows no permissions.
    isNative,
  )
}

interface MapAnswer {
  status: number
  message?: string
  result?: {
    title?: string
    location?: { lat: number; lng: number }
    address?: string
    address_component?: { city?: string }
  }
}

/** The map web service. `server` is its host, for a build that reaches it through a host of its own. */
export function createGeocoder(key: string, server = MAP_SERVICE): Geocoder {
  async function ask(params: Record<string, string>) {
    // The phone's own client: the service answers no web page of another host.
    const { CapacitorHttp } = await import('@capacitor/core')
    const url = `${server}/ws/geocoder/v1/`
    const asked = CapacitorHttp.get({ url, params: { ...params, key }, responseType: 'json' })
    const { data } = (await within(MAP_TIME, asked)) as { data: MapAnswer }
    if (data?.status !== 0 || !data.result)
      throw new Error(data?.message ?? 'The map service gave no answer.')
    return data.result
  }
  return {
    async locate(address) {
      const { location, title = '' } = await ask({ address })
      if (!location) throw new Error('The map service does not know the address.')
      return { latitude: location.lat, longitude: location.lng, title }
    },
    async describe({ latitude, longitude }) {
      const { address = '', address_component: component } = await ask({
        location: `${latitude},${longitude}`,
      })
      return { address, city: component?.city }
    },
  }
}

function mapAddress({ latitude, longitude, name, address }: Place): string {
  const marker = `coord:${latitude},${longitude};title:${name};addr:${address}`
  return `${MAP_SERVICE}/uri/v1/marker?marker=${encodeURIComponent(marker)}&referer=app`
}

/** Shows a place on the map; a browser first shows what it knows of it. */
export async function openPlace(place: Place): Promise<void> {
  if (!isNative()) {
    const answer = await openSheet(() => import('./sheets/ask-sheet.vue'), {
      title: place.name || '查看位置',
      facts: [
        ['地址', place.address],
        ['坐标', `${place.latitude.toFixed(5)}, ${place.longitude.toFixed(5)}`],
      ],
      actions: [OPEN_MAP, '取消'],
    })
    if (answer === OPEN_MAP) window.open(mapAddress(place), '_blank', 'noopener')
    return
  }
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url: mapAddress(place) })
}
