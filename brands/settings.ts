import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { parseEnv } from 'node:util'

type Need = 'required' | 'optional'

/**
 * Every setting of a build. `mapKey` is given as APP_MAP_KEY, and so on.
 * Addresses carry their scheme and no trailing slash; one that begins with "/" belongs to the page's own origin.
 */
const needs = {
  /** The gateway that answers every call of the path catalogue. */
  gateway: 'required',
  /** The host of pictures, documents and other static files. */
  staticHost: 'required',
  /** The bucket with the same files, which also resizes pictures. */
  bucket: 'required',
  /** The organisations' H5 web app. */
  h5Site: 'required',
  /** The organisations' WeChat H5 site. */
  wechatSite: 'required',
  /** The platform's public web host, which knows live rooms and videos. */
  webHost: 'required',
  /**
   * The live socket's host, with its ws or wss scheme. Without it, the gateway's is taken with "ws" in the place of
   * "gateway": wss://ws.school.example for https://gateway.school.example.
   */
  socketHost: 'optional',
  /**
   * A proxy before the hosted messaging service, with its ws or wss scheme. Without it, a release finds the service by
   * itself. The demonstration has a small one of its own, at "/messaging".
   */
  messagingService: 'optional',
  /** The messaging app id that is taken where the gateway names none. */
  messagingAppId: 'optional',
  /** The analytics collector, with path and query. Without it, no event is collected. */
  trackingCollector: 'optional',
  /** Further hosts, parted by commas, whose pages may be given the learner's token, microphone and camera in the web view. */
  trustedHosts: 'optional',
  /** "client:secret" of this app at the token endpoint. */
  clientCredential: 'required',
  /**
   * The live watch pages of the video vendor, and the key that signs who watches. Without them, the live lessons that run
   * there show nothing.
   */
  vendorLiveSite: 'optional',
  vendorLiveKey: 'optional',
  /** Key of the map web service. */
  mapKey: 'required',
  /** A host in place of the map's own, which answers no web page: without it, browsers find no places. */
  mapService: 'optional',
  /** Salt of the consultation chat's conversation ids; the gateway uses the same. */
  chatSalt: 'required',
  /** WeChat app id of this app. */
  wechatAppId: 'required',
  /** WeChat app id of the platform's mini program. Without it, this app's own is taken. */
  miniProgramAppId: 'optional',
  /**
   * Where the app runs as a web page inside WeChat: its bridge's script, and the gateway's path that signs for a page. No
   * page uses the bridge yet, so nothing is missing without them.
   */
  wechatBridge: 'optional',
  wechatSignature: 'optional',
  /** The article that introduces the platform's official account. */
  officialArticle: 'required',
  /** Id of the platform's own form record. */
  formId: 'optional',
  /** Id of the organisation's post whose evaluations the app lists. Without it, the page "评论详情" has nothing to list. */
  dynamicId: 'optional',
  /** Home tabs, parted by commas, in place of those that the brand places. */
  homeTabs: 'optional',
} as const satisfies Record<string, Need>

type SettingKey = keyof typeof needs
export type Settings = Record<SettingKey, string>

declare global {
  /** What `buildSettings` read, put in by the build. The app reads it through `config` and `appInfo`. */
  // oxlint-disable-next-line no-underscore-dangle
  const __SETTINGS__: Settings
}

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const nameOf = (key: string) => 'APP_' + key.replace(/[A-Z]/g, (letter) => '_' + letter).toUpperCase()

const readFile = (path: string) => (existsSync(path) ? parseEnv(readFileSync(path, 'utf8')) : {})

/**
 * A release takes its settings from the environment or from the brand's `settings.local`, and is none without them. In
 * every other mode the app talks to the demonstration platform.
 */
export function buildSettings(
  mode: string,
  brand = process.env.BRAND || 'vardel',
  given = process.env,
): Settings {
  const keys = Object.keys(needs) as SettingKey[]
  const read = (from: NodeJS.Dict<string>) =>
    Object.fromEntries(keys.map((key) => [key, from[nameOf(key)]?.trim() ?? ''])) as Settings

  if (mode !== 'production') {
    const demonstration = read(readFile(at('../demo/settings.env')))
    // It shows all that the platform's own build can place; a school's build places its own.
    return brand === 'vardel' ? demonstration : { ...demonstration, homeTabs: '' }
  }

  const own = read({ ...readFile(at(`./${brand}/settings.local`)), ...given })
  const missing = keys.filter((key) => needs[key] === 'required' && !own[key]).map(nameOf)
  if (missing.length) {
    throw new Error(
      `A release of ${brand} misses its settings ${missing.join(', ')}: set them, or write them into ` +
        `brands/${brand}/settings.local. "npm run build -- --mode demonstration" does without.`,
    )
  }
  return own
}
