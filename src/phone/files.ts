/**
 * Files of the app. A picked, drawn or downloaded file has a temporary path, which the web view can read until the app
 * closes. A saved file has a permanent path. `fileAddress` turns both into URLs for <img> and <audio>.
 */
import { untilLoaded } from './appFiles'
import { isIosApp, isNative, isWechat } from './device'
import { tellNotHere } from './errors'
import { appFrame } from './frame'
import { holdFocus } from './modalFocus'
import { interceptBack, onPageChange, topPage } from './pages'
import { openSheet } from './sheets/openSheet'

export interface SavedFile {
  filePath: string
  /** in bytes */
  size: number
  /** milliseconds since 1970 */
  createTime: number
}

const FOLDER = 'saved'
/** The native bridge only takes text, and sending a large file in one piece would block the app. */
const CHUNK = 768 * 1024

let lastStamp = 0
const addresses = new Map<string, string>()

const isSaved = (path: string) => path.startsWith(`${FOLDER}/`)

export async function disk() {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  return {
    files: Filesystem,
    saved: Directory.Data,
    temporary: Directory.Cache,
    /** the phone's own folders, such as "Pictures" */
    public: Directory.ExternalStorage,
    /** Apple refuses apps that let iCloud back up what can be downloaded again. */
    videos: isIosApp() ? Directory.LibraryNoCloud : Directory.Data,
  }
}

/** "https://host/a/%E8%AE%B2%E4%B9%89.pdf?v=2" gives "讲义.pdf". */
function nameFrom(address: string): string {
  const name = address.split(/[?#]/)[0].split('/').pop() || 'file'
  try {
    return decodeURIComponent(name).replaceAll('/', '_')
  } catch {
    return name
  }
}

/** The name of a saved file, as shown to the user. */
export const fileName = (path: string): string => nameFrom(path).replace(/^[\da-f]{32}-/, '')

export async function readFile(path: string): Promise<Blob> {
  const answer = await fetch(await fileAddress(path))
  if (!answer.ok) throw new Error(`No file at ${path}`)
  return answer.blob()
}

export async function asBase64(blob: Blob): Promise<string> {
  const reader = new FileReader()
  await new Promise((resolve, reject) => {
    reader.addEventListener('load', resolve)
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(blob)
  })
  return (reader.result as string).split(',')[1] ?? ''
}

export async function write(
  path: string,
  blob: Blob,
  place: 'saved' | 'temporary' | 'public' | 'videos',
): Promise<void> {
  const { files, [place]: directory } = await disk()
  if (!isNative()) {
    await files.writeFile({ path, data: blob, directory, recursive: true })
    // A browser without room drops the file only after the plugin has resolved.
    await files.stat({ path, directory })
    return
  }
  await files.writeFile({ path, data: await asBase64(blob.slice(0, CHUNK)), directory, recursive: true })
  for (let at = CHUNK; at < blob.size; at += CHUNK) {
    await files.appendFile({ path, data: await asBase64(blob.slice(at, at + CHUNK)), directory })
  }
}

/** Shared by all writes: if two files were saved at once, both would create the folder and one would fail. */
let madeFolder: Promise<unknown> | undefined

/** Saves a file permanently, replacing an older copy from the same address. */
export async function saveFile(tempFilePath: string, address: string): Promise<string> {
  const { md5 } = await import('js-md5')
  const path = `${FOLDER}/${md5(address)}-${nameFrom(address)}`
  const { files, saved } = await disk()
  // Creating it fails if it exists, which is fine.
  await (madeFolder ??= files.mkdir({ path: FOLDER, directory: saved, recursive: true }).catch(() => {}))
  await write(path, await readFile(tempFilePath), 'saved')
  addresses.delete(path)
  return path
}

export async function removeFile(filePath: string): Promise<void> {
  const { files, saved } = await disk()
  await files.deleteFile({ path: filePath, directory: saved })
  URL.revokeObjectURL(addresses.get(filePath) ?? '')
  addresses.delete(filePath)
}

/** Oldest first. */
export async function listSavedFiles(): Promise<SavedFile[]> {
  const { files, saved } = await disk()
  // The folder doesn't exist until the first file is saved.
  const found = await files.readdir({ path: FOLDER, directory: saved }).catch(() => ({ files: [] }))
  return found.files
    .map(({ name, size, ctime, mtime }) => ({
      filePath: `${FOLDER}/${name}`,
      size,
      createTime: ctime ?? mtime,
    }))
    .sort((one, other) => one.createTime - other.createTime)
}

/** Where a saved file is on the device, to show to the user. */
export async function absolutePath(filePath: string): Promise<string> {
  const { files, saved } = await disk()
  const { uri } = await files.getUri({ path: filePath, directory: saved })
  return decodeURI(uri.replace(/^file:\/\//, ''))
}

/** A URL for <img>, <audio>, <video> and uploads. Temporary paths are URLs already. */
export async function fileAddress(path: string): Promise<string> {
  const known = addresses.get(path)
  if (known || !isSaved(path)) return known ?? path
  const { files, saved } = await disk()
  let address: string
  if (isNative()) {
    const { Capacitor } = await import('@capacitor/core')
    const { uri } = await files.getUri({ path, directory: saved })
    address = Capacitor.convertFileSrc(uri)
  } else {
    const { data } = await files.readFile({ path, directory: saved })
    address = URL.createObjectURL(data as Blob)
  }
  addresses.set(path, address)
  return address
}

/** A number that no earlier file has in its name. */
const newStamp = () => (lastStamp = Math.max(lastStamp + 1, Date.now()))

/** The "file:" URI that native code needs. A file in the web view's memory is written to a temporary file first. */
export async function nativeUri(path: string, name = 'file'): Promise<string> {
  const { files, saved, temporary } = await disk()
  if (isSaved(path)) return (await files.getUri({ path, directory: saved })).uri
  const copy = `shared/${newStamp()}-${nameFrom(name)}`
  await write(copy, await readFile(path), 'temporary')
  return (await files.getUri({ path: copy, directory: temporary })).uri
}

/**
 * Copies a picture to the phone's own pictures, where it stays if the app is removed. Only Android 11 and newer allow that.
 * The plugin's `copy` wouldn't tell the album of the new file.
 */
export const addToPictures = async (path: string, album: string): Promise<void> =>
  write(`Pictures/${album}/${newStamp()}.jpg`, await readFile(path), 'public')

/** Saves a file to the browser's downloads. */
export function download(file: Blob, name: string): void {
  // WeChat's browser ignores downloads without an error.
  if (isWechat()) throw tellNotHere('保存文件')
  const address = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  // The browser may first ask the user where to save it.
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}

/** Opens a file in the phone's viewer, which can also share it. Resolves once it is open. */
export async function openDocument(filePath: string, name?: string): Promise<void> {
  if (isNative()) {
    const { FileViewer } = await import('@capacitor/file-viewer')
    return FileViewer.openDocumentFromLocalPath({ path: await nativeUri(filePath, name) })
  }
  const file = await readFile(filePath)
  const viewer = await import('./sheets/document-sheet.vue')
  void openSheet(async () => viewer, { file, name: fileName(filePath) })
}

/** Cleans up after the open viewer; there is only one at a time. */
let endBack = () => {}
let previews = 0

/** Shows pictures full screen, to swipe and zoom. `current` is the URL or index of the first one to show. */
export async function previewImage(urls: string[], current: string | number = 0): Promise<void> {
  const page = topPage.value
  const own = ++previews
  const [[{ showImagePreview }], images] = await Promise.all([
    untilLoaded(() => Promise.all([import('vant/es/image-preview'), import('vant/es/image-preview/style')])),
    Promise.all(urls.map(fileAddress)),
  ])
  // While this loaded, the learner may have opened another page or tapped again.
  if (topPage.value !== page || own !== previews) return
  endBack()
  const close = () => preview?.close()
  const preview = showImagePreview({
    images,
    startPosition: Math.max(0, typeof current === 'number' ? current : urls.indexOf(current)),
    teleport: appFrame(),
    showIndex: images.length > 1,
    closeable: true,
    closeOnPopstate: false,
    onClose: () => endBack(),
  })
  const endIntercept = interceptBack(() => {
    close()
    return true
  })
  const giveFocusBack = holdFocus({ box: () => appFrame().querySelector('.van-image-preview'), close })
  const stopWatching = onPageChange(close)
  endBack = () => {
    stopWatching()
    endIntercept()
    giveFocusBack()
  }
}
