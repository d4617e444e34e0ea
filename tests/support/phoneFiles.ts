/** The file storage of a simulated phone app. It survives a restart of the app, but not the test. */
import { dirname } from 'node:path/posix'
import type { Route } from '@playwright/test'
import type { App } from './app'
import { inPhoneApp } from './phoneApp'

/**
 * Picks the folder layout in `ROOTS`, and in `serve` how the web view answers for missing files
 * and for media.
 */
type Platform = 'android' | 'ios'

/**
 * One shape for the options of all methods. `rename` reads `from`, `to` and `toDirectory` and
 * ignores the path that `call` builds from `path`.
 */
interface Options {
  path: string
  directory: 'CACHE' | 'DATA' | 'LIBRARY_NO_CLOUD'
  data: string
  encoding?: BufferEncoding
  from: string
  to: string
  toDirectory: Options['directory']
}

/** Where the phones put the plugin's directories. iCloud backs up "Documents". */
const ROOTS: Record<Platform, Record<Options['directory'], string>> = {
  android: { CACHE: '/cache', DATA: '/files', LIBRARY_NO_CLOUD: '/files' },
  ios: { CACHE: '/Library/Caches', DATA: '/Documents', LIBRARY_NO_CLOUD: '/Library/NoCloud' },
}
/**
 * `connect` puts this prefix into file URLs, the route matches it, and `serve` cuts it off again,
 * so all three have to use the same value.
 */
const FILE = '/_capacitor_file_'
/** An iPhone's app answers requests for these without an HTTP status, unless they ask for a range. */
const MEDIA = /\.(mp4|m4a|mov|aac|mp3)$/

class PhoneFiles {
  /** by absolute path */
  readonly files = new Map<string, Buffer>()
  /**
   * Holds absolute paths. Storing a file adds only its direct parent: `/files/a/b.txt` adds
   * `/files/a`.
   */
  private readonly folders = new Set<string>()
  /** how many more bytes the phone can store */
  room = Infinity

  constructor(readonly platform: Platform) {}

  /**
   * On Android, `a.mp4` in `DATA` becomes `/files/a.mp4`. `LIBRARY_NO_CLOUD` leads to the same
   * file there, but not on iOS.
   */
  private at = ({ path, directory }: Pick<Options, 'path' | 'directory'>) =>
    `${ROOTS[this.platform][directory]}/${path}`

  /**
   * The slash at the end keeps `/files/ab.txt` out of the folder `/files/a`.
   */
  private below = (folder: string) => [...this.files.keys()].filter((path) => path.startsWith(`${folder}/`))

  private need(isThere: unknown, path: string): void {
    if (!isThere) throw new Error(`"${path}" does not exist.`)
  }

  /**
   * Replaces a file that is already there. It doesn't touch `room`; only `put` counts bytes.
   */
  store(path: string, content: Buffer): void {
    this.files.set(path, content)
    this.folders.add(dirname(path))
  }

  /**
   * Writes what fits before it fails, so a full phone leaves a truncated file. With a `room` of 3,
   * adding 5 bytes stores the first 3, sets `room` to 0 and then throws. With `Infinity`,
   * everything fits and `room` stays infinite.
   */
  private put(path: string, before: Buffer, { data, encoding = 'base64' }: Options) {
    const added = Buffer.from(data, encoding)
    const stored = added.subarray(0, this.room)
    this.room -= stored.length
    this.store(path, Buffer.concat([before, stored]))
    if (stored.length < added.length) throw new Error('No space left on device')
  }

  /**
   * The keys are the method names that the page calls. A returned object becomes the plugin's
   * result, and a thrown error becomes its rejection.
   */
  private readonly methods: Record<string, (path: string, options: Options) => object | void> = {
    writeFile: (path, options) => this.put(path, Buffer.alloc(0), options),
    // Appending to a missing file creates it.
    appendFile: (path, options) => this.put(path, this.files.get(path) ?? Buffer.alloc(0), options),
    readFile: (path, { encoding = 'base64' }) => {
      this.need(this.files.has(path), path)
      return { data: this.files.get(path)!.toString(encoding) }
    },
    // Doesn't check that the file exists, so the app can ask for the address before it writes.
    getUri: (path) => ({ uri: `file://${path}` }),
    stat: (path) => {
      this.need(this.files.has(path) || this.folders.has(path), path)
      // `??` lets an empty file report 0. A folder has no entry in `files` and gets the fixed
      // size.
      return { size: this.files.get(path)?.length ?? 4096 }
    },
    readdir: (path) => {
      this.need(this.folders.has(path), path)
      // With `b.txt`, `c/d` and `c/e` below the folder, this gives `b.txt`, `c` and `c`. The set
      // in the next line leaves one `c`.
      const names = this.below(path).map((file) => file.slice(path.length + 1).split('/')[0])
      return { files: [...new Set(names)].map((name) => ({ name })) }
    },
    mkdir: (path) => void this.folders.add(path),
    rmdir: (path) => {
      // `delete` tells whether the folder was there. If it wasn't, this throws before any file is
      // removed.
      this.need(this.folders.delete(path), path)
      for (const file of this.below(path)) this.files.delete(file)
    },
    deleteFile: (path) => this.need(this.files.delete(path), path),
    rename: (_path, { from, to, directory, toDirectory }) => {
      const [old, moved] = [this.at({ path: from, directory }), this.at({ path: to, directory: toDirectory })]
      // Both checks come before the first change, so a failed move leaves the old file in place.
      this.need(this.files.has(old), old)
      this.need(this.folders.has(dirname(moved)), dirname(moved))
      this.files.set(moved, this.files.get(old)!)
      this.files.delete(old)
    },
  }
  /**
   * Has to stay below `methods`, because class fields are initialised in their order.
   */
  readonly names = Object.keys(this.methods)

  /**
   * Returns failures as text instead of throwing. An unknown method also ends up here as an
   * `error`, because the lookup is inside the `try`.
   */
  call(method: string, options: Options): { value?: object | void; error?: string } {
    try {
      return { value: this.methods[method](this.at(options), options) }
    } catch (error) {
      return { error: (error as Error).message }
    }
  }

  /** Sends a file to the web view, like the phone's app. */
  async serve(route: Route): Promise<void> {
    const { pathname } = new URL(route.request().url())
    // `/_capacitor_file_/files/a.mp4` becomes `/files/a.mp4`, which is a key of `files`.
    const path = pathname.slice(FILE.length)
    const file = this.files.get(path)
    // Without a match, `from` is undefined and the request counts as one without a range. For
    // `bytes=0-`, `from` is the text "0", which is truthy, so it still gets a partial answer.
    const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(route.request().headers().range ?? '') ?? []
    if (!file) return this.platform === 'ios' ? route.abort() : route.fulfill({ status: 404 })
    if (!from)
      return this.platform === 'ios' && MEDIA.test(path) ? route.abort() : route.fulfill({ body: file })
    // For `bytes=2-` and a file of 10 bytes, `last` is 9 and the header says `bytes 2-9/10`.
    // `subarray` excludes its end, hence the `+ 1` below.
    const last = Number(to || file.length - 1)
    const headers = { 'accept-ranges': 'bytes', 'content-range': `bytes ${from}-${last}/${file.length}` }
    return route.fulfill({ status: 206, headers, body: file.subarray(Number(from), last + 1) })
  }
}

declare global {
  interface Window {
    phoneFiles: (method: string, options: object) => Promise<ReturnType<PhoneFiles['call']>>
    /** how many parts of the app keep the screen on */
    awake: number
    ManagedMediaSource?: typeof MediaSource
  }
}

/**
 * The parts of Capacitor that `connect` extends or replaces.
 */
interface Bridge {
  PluginHeaders: { name: string; methods: { name: string; rtype: string }[] }[]
  nativePromise: (plugin: string, method: string, options: object) => Promise<unknown>
  convertFileSrc: (uri: string) => string
}

/** Runs in the page, after the simulation of the phone. */
function connect({ names, file, player }: { names: string[]; file: string; player: Player }) {
  // Init scripts also run in frames, such as embedded web pages. Only the top window holds the
  // app.
  if (window !== top) return
  const { Capacitor } = window as unknown as { Capacitor: Bridge }
  const { nativePromise } = Capacitor
  const methods = names.map((name) => ({ name, rtype: 'promise' }))
  Capacitor.PluginHeaders.push({ name: 'Filesystem', methods })
  Capacitor.convertFileSrc = (uri) => uri.replace('file://', location.origin + file)
  Capacitor.nativePromise = async (plugin, method, options) => {
    // Calls to other plugins still go to the simulation's function, which was saved above.
    if (plugin !== 'Filesystem') return nativePromise(plugin, method, options)
    const { value, error } = await window.phoneFiles(method, options)
    // Throwing here, in the page, rejects the promise that the app waits for.
    if (error) throw new Error(error)
    return value
  }
  window.awake = 0
  const request = async () => {
    window.awake += 1
    return { release: async () => void (window.awake -= 1) }
  }
  // `navigator.wakeLock` has no setter, so an assignment wouldn't replace it. An own property
  // hides it.
  Object.defineProperty(navigator, 'wakeLock', { value: { request } })
  if (player === 'MediaSource') return
  // Has to copy the class before the next line removes it. With `none`, both are missing.
  if (player === 'ManagedMediaSource') window.ManagedMediaSource = window.MediaSource
  Reflect.deleteProperty(window, 'MediaSource')
}

/** What the web view offers to the stream player: iPhones have the second one since iOS 17.1, and nothing before. */
type Player = 'MediaSource' | 'ManagedMediaSource' | 'none'

/** Lets the app run as a phone app that stores files. */
export async function inPhoneWithFiles(
  app: App,
  platform: Platform,
  player: Player = platform === 'ios' ? 'ManagedMediaSource' : 'MediaSource',
): Promise<PhoneFiles> {
  // Lives in the test's process, so a reload of the page keeps its files. Tests can change `files`
  // and `room` through the returned object.
  const phone = new PhoneFiles(platform)
  await inPhoneApp(app, { platform })
  await app.page.exposeFunction('phoneFiles', (method: string, options: Options) =>
    phone.call(method, options),
  )
  // Playwright sends `connect` to the page as source text. It can't reach this module's constants,
  // so they travel as its argument.
  await app.page.addInitScript(connect, { names: phone.names, file: FILE, player })
  await app.page.route(`**${FILE}/**`, (route) => phone.serve(route))
  return phone
}
