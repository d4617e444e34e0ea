import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { parseEnv } from 'node:util'

type Need = 'required' | 'optional'

/**
 * All settings of a build. Set `mapKey` as APP_MAP_KEY, and so on.
 * Addresses include the scheme, without a trailing slash. One that begins with "/" is on the page's own origin.
 */
const needs = {
  /** The gateway, for all paths in `api/paths`. */
  gateway: 'required',
  /** The host of pictures, documents and other static files. */
  staticHost: 'required',
  /** The storage bucket with the same files. It also resizes pictures. */
  bucket: 'required',
  /** The organisations' H5 web app. */
  h5Site: 'required',
  /** The organisations' WeChat H5 site. */
  wechatSite: 'required',
  /** The platform's public web host, which has the data of live rooms and videos. */
  webHost: 'required',
  /**
   * The host of the live lessons' WebSocket, with ws:// or wss://. By default it is the gateway's with "ws" instead of
   * "gateway": wss://ws.school.example for https://gateway.school.example.
   */
  socketHost: 'optional',
  /**
   * A proxy for the hosted messaging service, with ws:// or wss://. By default a release connects to the service itself.
   * The demo backend has a small messaging service at "/messaging".
   */
  messagingService: 'optional',
  /** The messaging app id, if the gateway doesn't send one. */
  messagingAppId: 'optional',
  /** The analytics collector, with path and query. Without it, the app sends no events there. */
  trackingCollector: 'optional',
  /** Further hosts, separated by commas, whose pages in the web view may get the learner's token, microphone and camera. */
  trustedHosts: 'optional',
  /** "client:secret" of this app at the token endpoint. */
  clientCredential: 'required',
  /**
   * The video vendor's pages for live lessons, and the key that signs the learner's id. Without them, the app says that the
   * lessons that run there aren't ready.
   */
  vendorLiveSite: 'optional',
  vendorLiveKey: 'optional',
  /** The key for the map service's web API. */
  mapKey: 'required',
  /** A proxy for the map service, which refuses browsers. Without it, places can't be searched in a browser. */
  mapService: 'optional',
  /** The salt for the ids of consultation chats. It has to be the gateway's. */
  chatSalt: 'required',
  /** This app's WeChat AppID. */
  wechatAppId: 'required',
  /** The AppID of the platform's mini program. By default it is `wechatAppId`. */
  miniProgramAppId: 'optional',
  /**
   * For the app as a web page inside WeChat: the script of WeChat's bridge, and the gateway's path that signs a page for it.
   * No page uses the bridge yet.
   */
  wechatBridge: 'optional',
  wechatSignature: 'optional',
  /** The address of an article about the platform's official WeChat account. */
  officialArticle: 'required',
  /** The id of the platform's own form. */
  formId: 'optional',
  /** The id of the school's post whose reviews the page "评论详情" lists. Without it, that page is empty. */
  dynamicId: 'optional',
  /** Home tabs, separated by commas, instead of the brand's. */
  homeTabs: 'optional',
} as const satisfies Record<string, Need>

type SettingKey = keyof typeof needs
export type Settings = Record<SettingKey, string>

declare global {
  /** The result of `buildSettings`, which the build inserts. The app reads it through `config` and `appInfo`. */
  // oxlint-disable-next-line no-underscore-dangle
  const __SETTINGS__: Settings
}

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const nameOf = (key: string) => 'APP_' + key.replace(/[A-Z]/g, (letter) => '_' + letter).toUpperCase()

const readFile = (path: string) => (existsSync(path) ? parseEnv(readFileSync(path, 'utf8')) : {})

/**
 * Reads the settings of a release from the environment or the brand's `settings.local`, and throws if a required one is
 * missing. In all other modes the app talks to the demo backend.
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
    // The platform's own demonstration shows all tabs, a school's only its own.
    return brand === 'vardel' ? demonstration : { ...demonstration, homeTabs: '' }
  }

  const own = read({ ...readFile(at(`./${brand}/settings.local`)), ...given })
  const missing = keys.filter((key) => needs[key] === 'required' && !own[key]).map(nameOf)
  if (missing.length) {
    throw new Error(
      `A release of ${brand} needs ${missing.join(', ')}: set them in the environment or in ` +
        `brands/${brand}/settings.local. "npm run build -- --mode demonstration" needs none.`,
    )
  }
  return own
}
