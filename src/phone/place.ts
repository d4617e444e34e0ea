import { openBrowser } from './browser'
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
  /** the position of an address, and the map service's name for the place */
  locate: (address: string) => Promise<Position & { title: string }>
  /** the address of a position, and its city if the map service knows it */
  describe: (position: Position) => Promise<{ address: string; city?: string }>
}

const POSITION_TIME = 15_000
const MAP_TIME = 10_000
const MAP_SERVICE = 'https://apis.map.qq.com'
const OPEN_MAP = '打开地图'

/** The user may ignore the permission dialog, and the phone may find no satellite. */
function within<T>(time: number, answer: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('The request timed out.')), time)
    answer.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}

/** The phone's position in WGS 84. Rejects when the user or the phone refuses, or after 15 seconds. */
export async function getPosition(): Promise<Position> {
  const { Geolocation } = await import('@capacitor/geolocation')
  const asked = Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: POSITION_TIME })
  const { latitude, longitude } = (await within(POSITION_TIME, asked)).coords
  return { latitude, longitude }
}

/** Whether the app can't get the position, because the user refused or it is switched off for all apps. */
export async function isPlaceClosed(): Promise<boolean> {
  const { Geolocation } = await import('@capacitor/geolocation')
  return Geolocation.checkPermissions().then(
    ({ location, coarseLocation }) => location === 'denied' && coarseLocation === 'denied',
    // Phones reject when positioning is switched off; browsers, when they don't support the permission query.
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

/** The map web service. Set `server` if a build reaches it through another host. */
export function createGeocoder(key: string, server = MAP_SERVICE): Geocoder {
  async function ask(params: Record<string, string>) {
    // The service doesn't allow CORS, so use a native request.
    const { CapacitorHttp } = await import('@capacitor/core')
    const url = `${server}/ws/geocoder/v1/`
    const asked = CapacitorHttp.get({ url, params: { ...params, key }, responseType: 'json' })
    const { data } = (await within(MAP_TIME, asked)) as { data: MapAnswer }
    if (data?.status !== 0 || !data.result)
      throw new Error(data?.message ?? 'The map service returned no result.')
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
        // In WGS 84. By default, the service expects GCJ-02, which differs by up to 600 m in mainland China.
        coord_type: '1',
      })
      return { address, city: component?.city }
    },
  }
}

function mapAddress({ latitude, longitude, name, address }: Place): string {
  const marker = `coord:${latitude},${longitude};title:${name};addr:${address}`
  return `${MAP_SERVICE}/uri/v1/marker?marker=${encodeURIComponent(marker)}&referer=app`
}

/** Shows a place on the map. A browser first shows its name, address and coordinates. */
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
    if (answer !== OPEN_MAP) return
  }
  await openBrowser(mapAddress(place))
}
