import { drawPicture, loadImage } from './canvas'
import { isAndroidApp, isIosApp, isNative, isWechat } from './device'
import { tellUser } from './errors'
import { addToPictures, asBase64, download, nativeUri, previewImage, readFile } from './files'
import { askPermission } from './permission'
import { hideLoading, showActionSheet, showLoading, showToast } from './screen'
import { standIns } from './standIns'
import { hasStorage, removeStorage, setStorage } from './storage'

declare module './storage' {
  interface Stored {
    /** set while the plugin's album covers the Android app */
    isAlbumOpen: true
  }
}

export type ImageSource = 'camera' | 'album'

/** Large enough to read handwriting, small enough to upload on a mobile connection. */
const LONGEST_SIDE = 1920
const COMPRESSED = { quality: 80, width: LONGEST_SIDE, height: LONGEST_SIDE }

/** The error's `code` when the user has denied access to the album. */
export const ALBUM_CLOSED = 'accessDenied'

const ANDROID_11 = 30

async function saveOnPhone(filePath: string): Promise<void> {
  const { Media } = await import('@capacitor-community/media')
  if (isIosApp()) return void (await Media.savePhoto({ path: await nativeUri(filePath, 'picture.jpg') }))
  // Android needs an album; ours has the app's name.
  const [{ App }, { Device }] = await Promise.all([import('@capacitor/app'), import('@capacitor/device')])
  const { name } = await App.getInfo()
  const { androidSDKVersion = 0 } = await Device.getInfo()
  try {
    if (androidSDKVersion >= ANDROID_11) return await addToPictures(filePath, name)
  } catch (error) {
    console.warn("not saved with the phone's pictures", error)
  }
  const path = await nativeUri(filePath, 'picture.jpg')
  // Fails if the album exists already.
  await Media.createAlbum({ name }).catch(() => {})
  await Media.savePhoto({ path, albumIdentifier: `${(await Media.getAlbumsPath()).path}/${name}` })
}

/** WeChat's browser saves an image only by a long press, and can't read blob: URLs. */
async function offerToHold(picture: Blob): Promise<never> {
  await previewImage([`data:${picture.type};base64,${await asBase64(picture)}`])
  throw tellUser('长按图片即可保存或发送')
}

/** Saves a picture to the album. Rejects when the user denies access or the phone refuses. */
export async function saveImageToAlbum(filePath: string): Promise<void> {
  if (isNative()) return saveOnPhone(filePath)
  if (!(await askPermission('writePhotosAlbum')))
    throw Object.assign(new Error('The album is closed to the app.'), { code: ALBUM_CLOSED })
  void standIns()?.noteHandedOut({ scene: 'album', picture: filePath })
  const picture = await readFile(filePath)
  if (isWechat()) return offerToHold(picture)
  const [, type = 'jpeg'] = /^image\/(\w+)/.exec(picture.type) ?? []
  download(picture, `${Date.now()}.${type}`)
}

/**
 * Redraws a picture upright and at most LONGEST_SIDE long. This also removes its metadata, which may tell others where
 * it was taken. Rejects if the file is not an image.
 */
async function redraw(path: string): Promise<string> {
  const picture = await loadImage(path)
  const { naturalWidth, naturalHeight } = picture
  const part = Math.min(1, LONGEST_SIDE / Math.max(naturalWidth, naturalHeight))
  const [width, height] = [naturalWidth, naturalHeight].map((side) => Math.max(1, Math.round(side * part)))
  return drawPicture({ width, height, sharpness: 1 }, (pen) => pen.picture(picture, 0, 0, width, height))
}

/** One at a time: a decoded photo takes 50 MB of memory. Several photos take seconds, so show it and block other taps. */
async function takePictures(paths: string[]): Promise<string[]> {
  const taken: string[] = []
  if (paths.length) showLoading({ title: '加载中', mask: true })
  for (const path of paths) {
    const picture = await redraw(path).catch(() => undefined)
    if (picture) taken.push(picture)
    URL.revokeObjectURL(path)
  }
  hideLoading()
  if (taken.length < paths.length) showToast({ title: '文件不是可识别的图片，没有添加' })
  return taken
}

function pickInBrowser(count: number, source: ImageSource): Promise<string[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = 'image/*'
    input.multiple = count > 1 && source === 'album'
    input.hidden = true
    if (source === 'camera') input.capture = 'environment'
    const answer = () => {
      input.remove()
      resolve([...(input.files ?? [])].slice(0, count).map((file) => URL.createObjectURL(file)))
    }
    input.addEventListener('change', answer)
    input.addEventListener('cancel', answer)
    // Outside the document, the browser may garbage-collect the input and never fire its events.
    document.body.append(input)
    input.click()
  })
}

/** The plugin reports errors as text, without codes. Without a toast, the tap would seem to do nothing. */
function tellWhyNone(reason: string, source: ImageSource): void {
  if (/cancel/i.test(reason)) return
  console.warn('no picture from the camera or album', reason)
  const place = source === 'album' ? '相册' : '相机'
  // After a refusal, the phone doesn't ask again.
  const isRefused = /denied/i.test(reason)
  showToast({ title: isRefused ? `无法使用${place}，请在系统设置中允许本应用使用` : '没有取得图片，请重试' })
}

async function pickFromAlbum(count: number): Promise<string[]> {
  const { Camera } = await import('@capacitor/camera')
  if (isAndroidApp()) setStorage('isAlbumOpen', true)
  const { photos } = await Camera.pickImages({ ...COMPRESSED, limit: count }).finally(() =>
    removeStorage('isAlbumOpen'),
  )
  return photos.slice(0, count).map(({ webPath }) => webPath)
}

async function takePhoto(): Promise<string[]> {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
  const photo = await Camera.getPhoto({
    ...COMPRESSED,
    source: CameraSource.Camera,
    resultType: CameraResultType.Uri,
  })
  return photo.webPath ? [photo.webPath] : []
}

/**
 * If Android closes the app behind the plugin's album, the plugin crashes when it opens the album again. That phone then
 * uses the web view's own file picker. Others don't, because web views can't show HEIC photos.
 */
const wasClosedBehindAlbum = hasStorage('isAlbumOpen')

async function pickOnPhone(count: number, source: ImageSource): Promise<string[]> {
  if (source === 'album' && wasClosedBehindAlbum) return pickInBrowser(count, source)
  try {
    return await (source === 'album' ? pickFromAlbum(count) : takePhoto())
  } catch (error) {
    tellWhyNone(String(error), source)
    return []
  }
}

/**
 * Lets the user take or pick pictures. Resolves to their temporary paths, or to none if the user cancelled or an error
 * toast was shown.
 */
export async function chooseImage({
  count = 1,
  sources = ['album', 'camera'],
}: { count?: number; sources?: ImageSource[] } = {}): Promise<string[]> {
  const names: Record<ImageSource, string> = { album: '从相册选择', camera: '拍照' }
  const chosen = sources.length > 1 ? await showActionSheet({ itemList: sources.map((s) => names[s]) }) : 0
  const source = sources[chosen]
  if (!source) return []
  return takePictures(await (isNative() ? pickOnPhone : pickInBrowser)(count, source))
}
