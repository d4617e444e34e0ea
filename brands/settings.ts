import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { parseEnv } from 'node:util'
import { schoolTabs } from './brand.ts'

/** What the forms of settings have to look like. Browsers accept unencrypted connections only to their own computer. */
const forms = {
  text: { pattern: /^/, rule: '' },
  address: {
    pattern: /^(https:\/\/(?!\w+:\/\/)[^\s/]|http:\/\/(localhost|127\.0\.0\.1)\b|\/(?!\/))\S*$/,
    rule: 'has to begin with https:// and a host',
  },
  socket: {
    pattern: /^(wss:\/\/(?!\w+:\/\/)[^\s/]|ws:\/\/(localhost|127\.0\.0\.1)\b)\S*$/,
    rule: 'has to begin with wss:// and a host',
  },
  /** Another app opens it, so it needs a host. */
  link: { pattern: /^https:\/\/[^\s/:]+\/\S*$/, rule: 'has to look like https://www.school.example/app/' },
  tabs: {
    pattern: new RegExp(`^((${schoolTabs.join('|')})(,(?!$)|$))+$`),
    rule: `can list ${schoolTabs.join(',')} without spaces`,
  },
}
type Need = `${'required' | 'optional'} ${keyof typeof forms}`

/**
 * All settings of a build. Set `mapKey` as APP_MAP_KEY, and so on.
 * Addresses may end with a slash. One that begins with "/" is on the web app's own host, and doesn't work in phone apps.
 */
const needs = {
  /** The gateway, for all paths in `api/paths`. */
  gateway: 'required address',
  /** The host of pictures, documents and other static files. */
  staticHost: 'required address',
  /** The storage bucket with the same files. It also resizes pictures. */
  bucket: 'required address',
  /** The organisations' H5 web app. */
  h5Site: 'required address',
  /** The organisations' WeChat H5 site. */
  wechatSite: 'required address',
  /** The platform's public web host, which has the data of live rooms and videos. */
  webHost: 'required address',
  /**
   * The host of the live lessons' WebSocket. By default it is the gateway's with "ws" instead of "gateway":
   * wss://ws.school.example for https://gateway.school.example.
   */
  socketHost: 'optional socket',
  /**
   * A proxy for the hosted messaging service. By default a release connects to the service itself. The demo backend's
   * "/messaging" only works with demonstrations, so nobody can try a release's chats without the real service.
   */
  messagingService: 'optional socket',
  /** The messaging app id, if the gateway doesn't send one. */
  messagingAppId: 'optional text',
  /** The analytics collector, with path and query. Without it, the app sends no events there. */
  trackingCollector: 'optional address',
  /** Further hosts, separated by commas, whose pages in the web view may get the learner's token, microphone and camera. */
  trustedHosts: 'optional text',
  /** "client:secret" of this app at the token endpoint. */
  clientCredential: 'required text',
  /**
   * The video vendor's pages for live lessons, and the key that signs the learner's id. Without them, the app says that the
   * lessons that run there aren't ready.
   */
  vendorLiveSite: 'optional address',
  vendorLiveKey: 'optional text',
  /** The key for the map service's web API. */
  mapKey: 'required text',
  /** A proxy for the map service, which refuses browsers. Without it, places can't be searched in a browser. */
  mapService: 'optional address',
  /** The salt for the ids of consultation chats. It has to be the gateway's. */
  chatSalt: 'required text',
  /** This app's WeChat AppID. */
  wechatAppId: 'required text',
  /** The original id ("gh_…") of the platform's mini program. Without it, the app opens a web page instead. */
  miniProgramAppId: 'optional text',
  /** The universal link by which WeChat returns to the iPhone app. Without it, nobody can pay or sign in with WeChat there. */
  universalLink: 'optional link',
  /** The address of the web app, which opens shared pages. Without it, the phone apps can't share pages. */
  webApp: 'optional address',
  /**
   * For the app as a web page inside WeChat: the script of WeChat's bridge, and the gateway's path that signs a page for it.
   * No page uses the bridge yet.
   */
  wechatBridge: 'optional address',
  wechatSignature: 'optional text',
  /** The address of an article about the platform's official WeChat account. */
  officialArticle: 'required address',
  /** The id of the platform's own form. */
  formId: 'optional text',
  /** The id of the school's post whose reviews the page "评论详情" lists. Without it, that page is empty. */
  dynamicId: 'optional text',
  /** Home tabs, separated by commas, instead of the brand's. */
  homeTabs: 'optional tabs',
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

const keys = Object.keys(needs) as SettingKey[]

/** Names the addresses that begin with "/". */
export const addressesWithoutHost = (settings: Settings) =>
  keys.filter((key) => needs[key].endsWith(' address') && settings[key].startsWith('/')).map(nameOf)

const textOf = (path: string) => (existsSync(path) ? readFileSync(path, 'utf8') : '')
const read = (from: NodeJS.Dict<string>) =>
  Object.fromEntries(keys.map((key) => [key, from[nameOf(key)]?.trim() ?? ''])) as Settings

/** A "#" directly after other characters of a value without quotes. The rest would be missing without a word. */
const CUT_OFF = /^\s*(?:export\s+)?(\w+)\s*=(?!\s*['"`])[^#\n]*(?<=\S)#/gm

/** Says what is wrong with the settings, one line each. */
function faultsIn(file: string, values: Settings): string[] {
  const names = keys.map(nameOf)
  return [
    ...Array.from(file.matchAll(CUT_OFF), ([, name]) => `${name} has a "#": put its value in quotes`),
    // Build servers have variables such as APP_ENV, so look for misspelt names only in the file.
    ...Object.keys(parseEnv(file))
      .filter((name) => name.startsWith('APP_') && !names.includes(name))
      .map((name) => `${name} is no setting: brands/settings.ts lists them`),
    ...keys.flatMap((key) => {
      const { pattern, rule } = forms[needs[key].split(' ')[1] as keyof typeof forms]
      return !values[key] || pattern.test(values[key]) ? [] : `${nameOf(key)} ${rule}`
    }),
  ]
}

/**
 * Reads the settings of a release from the environment or the brand's `settings.local`, and throws if one is missing or
 * wrong. In all other modes the app talks to the demo backend.
 */
export function buildSettings(
  mode: string,
  brand = process.env.BRAND || 'vardel',
  environment = process.env,
  file = textOf(at(`./${brand}/settings.local`)),
): Settings {
  if (mode !== 'production') {
    const demonstration = read(parseEnv(textOf(at('../demo/settings.env'))))
    // The platform's own demonstration shows all tabs, a school's only its own.
    return brand === 'vardel' ? demonstration : { ...demonstration, homeTabs: '' }
  }

  const own = read({ ...parseEnv(file), ...environment })
  const faults = faultsIn(file, own)
  if (faults.length) throw new Error(`A release of ${brand} can't have these settings:\n${faults.join('\n')}`)
  const missing = keys.filter((key) => needs[key].startsWith('required') && !own[key]).map(nameOf)
  if (missing.length) {
    throw new Error(
      `A release of ${brand} needs ${missing.join(', ')}: set them in the environment or in ` +
        `brands/${brand}/settings.local. "npm run build -- --mode demonstration" needs none.`,
    )
  }
  return own
}
